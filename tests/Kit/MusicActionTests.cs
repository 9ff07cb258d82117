/*
 * Drives a state machine whose actions control a music service, and checks which clip the player
 * is sounding. The graph begins in Guest, and BORED moves it to Playlist. Actions receive their
 * services before the machine is set up and enabled, so they can reach the music service when a
 * state is entered.
 */
using Autofac;
using Pax.Engine;
using Torvane.Core.Audio;

namespace Pax.Tests.Kit;

public sealed class MusicActionTests : SceneTest
{
    [Fact]
    public void A_state_machine_can_play_a_song_or_the_playlist()
    {
        var player = Scene.Add<SoundSource>(source => source.Loudness = World.Sound.Music);
        var song = new SoundClip("song", "", 30);
        var guest = new SoundClip("guest", "", 20);
        var music = new MusicService(new MusicSettings(player, [song]));
        using var services = Services.Build(World, builder => builder.RegisterInstance<IMusicService>(music));
        Scene.Services = services;
        var graph = new Graph();
        graph.State("Guest", new PlaySong { song = guest, loop = true }).On("BORED", "Playlist");
        graph.State("Playlist", new PlayMusicPlaylist());
        var machine = Scene.Add<StateMachine>(machine => machine.Graph = graph);
        foreach (var action in graph.States.SelectMany(state => state.Actions)) services.Fill(action);
        machine.SetUp();
        machine.Enable();
        music.PlayMusic();
        // The guest clip lasts 20 seconds, so at 45 it is heard only if it loops and the earlier
        // PlayMusic has not replaced it.
        Assert.Equal(guest, HeardAfter(seconds: 45));

        machine.SendEvent("BORED");
        Assert.Equal(song, HeardAfter(seconds: 1));

        SoundClip? HeardAfter(double seconds)
        {
            for (var end = World.Clock.Time + seconds; World.Clock.Time < end;)
            {
                // World, machine and music advance by the same step to keep their times together.
                World.Step(0.05f);
                machine.Tick(0.05f);
                music.Tick(0.05f);
            }
            return player.IsPlaying ? player.Clip : null;
        }
    }
}

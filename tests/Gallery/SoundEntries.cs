using System.Numerics;
using Pax.Engine;

namespace Pax.Gallery;

[Entries]
public static class SoundEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["sounds"] = ShowAll,
    };

    private sealed class PlayOnClick : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent e)
        {
            var source = Object.Parent!.Get<SoundSource>()!;
            var clip = World.Sound.Find(Name)!;
            if (clip.Seconds < 10) source.PlayOver(clip);
            else if (source.IsPlaying) source.Stop();
            else
            {
                source.Clip = clip;
                source.Play();
            }
        }
    }

    /// <summary>A card for each sound: click to hear it. A song stops with the next click on any song.</summary>
    private static void ShowAll(World world) => world.Scenes.Load("Sounds", scene =>
    {
        scene.Add<Canvas>();
        scene.Add<SoundSource>();
        scene.Add<Arrangement>(grid =>
        {
            grid.Flow = Flow.Grid;
            grid.Cell = new Vector2(168, 36);
            grid.Gap = 6;
            grid.Padding = new Vector4(10);
        });
        foreach (var name in world.Sound.Files.Keys.Order())
        {
            var card = scene.AddChild(name);
            card.Add<Picture>(picture =>
            {
                picture.Image = "panels/card";
                picture.Slice = 20;
            });
            card.Add<PlayOnClick>();
            card.AddChild("Name").Add<Label>(label =>
            {
                label.Text = name;
                label.Size = 11;
            });
        }
    });
}

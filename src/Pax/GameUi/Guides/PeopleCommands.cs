using System.Collections;
using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A line about somebody who walks through the city.</summary>
public abstract class TxtCommandPerson : TxtCommandBase
{
    [Inject] private readonly ICameraService _cameraService = null!;

    /// <summary>Turns to the player.</summary>
    protected void LookAtPlayer(PaxPeopleController person)
    {
        if (_cameraService.Camera is { } camera) person.Navigation?.Rotate(Directions.Facing(-camera.Object.Forward with { Y = 0 }));
    }
}

/// <summary>GREET client: he stops on his way and waves to the player, until GREET client END or the script's end</summary>
public sealed class TxtCommandGreet(ClientsSystem clientsSystem, World world) : TxtCommandPerson
{
    /// <summary>His way has to be found first.</summary>
    private const float Patience = 3;

    private string _name = "";
    private bool _isEnd;
    private ClientController? _client;

    public override void Parse(string line)
    {
        var words = Read(line);
        _name = words.Need(1, "a client", eScriptName.Target);
        _isEnd = words.Is(2, "END");
    }

    public override IEnumerator Process()
    {
        _client = clientsSystem.Clients.FirstOrDefault(client => client.View?.Name == _name);
        if (_client is not { View: { Walk: { } walk } view }) yield break;
        if (_isEnd)
        {
            var before = view.Position;
            walk.Resume();
            yield return null;
            if (view.Position != before) _client.Navigation?.Rotate(Directions.Facing(view.Position - before));
            yield break;
        }
        for (var end = world.Clock.Time + Patience; !walk.IsPaused && world.Clock.Time < end; walk.Pause()) yield return null;
        LookAtPlayer(_client);
        _client.Animation?.PlayAnimation(
            _client.PetManagement.Pet is { HasToBeCarried: true } ? PeopleClips.WaveHolding : PeopleClips.Wave);
    }

    public override void OnFinish() => _client?.View?.Walk?.Resume();
}

/// <summary>
/// WELCOME_LAWYER name: whoever was hired and has no office yet comes in through the door and is glad to be here. The next lines
/// know her by that name. She waits until she is given an office.
/// </summary>
public sealed class TxtCommandWelcomeLawyer(LawyersSystem lawyersSystem, ICameraService cameraService, World world)
    : TxtCommandPerson
{
    private const float MostSeconds = 4;

    /// <summary>In the hall she stands beside the clients' way: on it, whoever came in next hid her.</summary>
    private static readonly Vector3 s_door = new(23.5f, 0, 23.8f), s_hall = new(21.3f, 0, 21.6f);

    private string _name = "";

    public override void Parse(string line) => _name = Read(line).Need(1, "a name", eScriptName.Newcomer);

    public override IEnumerator Process()
    {
        if (lawyersSystem.HiredLawyers.FirstOrDefault(one => one is { Office: null, View: null }) is not { } lawyer) yield break;
        lawyer.SpawnInWorld();
        if (lawyer.View is not { } view) yield break;
        lawyer.Fsm?.Disable(); // Her day begins in an office.
        view.Object.Name = _name;
        lawyer.Navigation?.Teleport(s_door, Quaternion.Identity);
        cameraService.CloseUp(view.Object, 1);
        var walk = new PersonGoToPoint(lawyer, s_hall);
        var walking = world.Routines.Start(walk.Execute(), view);
        for (var end = world.Clock.Time + MostSeconds; walking.IsRunning && world.Clock.Time < end; ) yield return null;
        LookAtPlayer(lawyer);
        lawyer.Animation?.PlayOneShotAnimation("Cheer");
    }
}

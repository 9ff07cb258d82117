using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>For a game with no wishes of its own: it is saved after each guide, and let go after the last.</summary>
public sealed class DefaultTutorialEventsListener(World world, ISaveService saves, ISelectService select, ICameraService camera)
    : ITutorialEventsListener
{
    public void OnTutorialStarted(TutorialController tutorial) => world.Log.Info($"Tutorial {tutorial.Id} started.");
    public void OnTutorialAutocompleted(TutorialController tutorial) => world.Log.Info($"Tutorial {tutorial.Id} autocompleted.");

    public void OnTutorialFinished(TutorialController tutorial)
    {
        world.Log.Info($"Tutorial {tutorial.Id} finished.");
        saves.Save();
    }

    public void OnReturnToGameplay()
    {
        select.Unlock();
        camera.Unlock();
    }
}

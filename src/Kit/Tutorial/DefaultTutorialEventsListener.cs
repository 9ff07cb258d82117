using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core;

namespace Torvane.UI;

/// <summary>Default reaction to tutorials: the game is saved after each one. After the last one taps and the camera are unlocked.</summary>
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

using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Says when an emergency may go on. Nobody lets them: this game has none yet.</summary>
public interface IEmergenciesSynchronizer
{
    /// <param name="emergencyId">None while there is no emergency.</param>
    bool ShouldTick(string? emergencyId);
    bool CanPrepareNewEmergency();

    /// <summary>The player has time for the news.</summary>
    bool ShouldShowStartMessage(string emergencyId);

    /// <summary>The player has read the news.</summary>
    bool ShouldStart(string emergencyId);
}

/// <summary>Knows the kinds of trouble that are about.</summary>
public interface IDiseaseSelector { string[] GetAvailableDiseases(); }

/// <summary>Sends somebody for the clients of an emergency. The game has nobody yet.</summary>
public interface IEmergencyDispatchService
{
    IDispatcherController? GetFirstAvailableDispatcher();
    bool CanDispatchEmergency(EmergencyController emergency);
}

public interface IDispatcherController
{
    /// <summary>For how many of them he has set off.</summary>
    int Load { get; }

    /// <summary>Brings at most so many, who belong to the emergency of that id.</summary>
    void Dispatch(int patients, int emergencyUniqueId);
}

public sealed class DiseaseSelector : IDiseaseSelector { public string[] GetAvailableDiseases() => []; }

public class EmergenciesSynchronizer(PaxUISystem uiSystem) : IEmergenciesSynchronizer
{
    [Inject] private readonly EmergencyReadyPopup _news = null!;

    public virtual bool ShouldTick(string? emergencyId) => false;
    public virtual bool CanPrepareNewEmergency() => false;
    public bool ShouldShowStartMessage(string emergencyId) => !uiSystem.IsMenuOpen;
    public bool ShouldStart(string emergencyId) => !uiSystem.IsStacked(_news);
}

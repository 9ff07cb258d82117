using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Builds the save: calls the `save` action of every feature, in the order of <see cref="GameOrder.Gather"/>.</summary>
public sealed class PaxPersistentModelGeneratorService(Services services, IEnumerable<SavePart> parts, ServerTimeController serverTime)
    : IPersistentModelGeneratorService<PaxGamePersistentModel>
{
    private readonly SavePart[] _parts =
        [.. GameOrder.Gather.SelectMany(record => parts.Where(part => part.Record == record && part.Save is not null))];

    public PaxGamePersistentModel CreateNewPersistentModel() =>
        new() { version = PaxGamePersistentModel.Version, form = PaxGamePersistentModel.CurrentForm };

    public PaxGamePersistentModel GeneratePersistentModel()
    {
        var root = CreateNewPersistentModel();
        root.timestamp = serverTime.GetServerTimestamp();
        foreach (var part in _parts) part.Save!(services, root);
        return root;
    }
}

/// <summary>
/// Hands the loaded save to the features, in the order of <see cref="GameOrder.Apply"/>. An exception stops the loading, since a practice
/// that is only half loaded must not be played.
/// </summary>
public sealed class PaxPersistentModelLoadService(Services services, IEnumerable<SavePart> parts)
{
    /// <summary>Whether the save is being loaded. Rooms that become built meanwhile aren't new, and must not be reported as such.</summary>
    public bool IsLoading { get; private set; }

    public async AsyncTask LoadPersistentData(PaxGamePersistentModel root)
    {
        OlderSaves.Convert(root);
        IsLoading = true;
        try
        {
            foreach (var record in GameOrder.Apply)
                foreach (var part in parts)
                    if (part.Record == record && part.Load is not null) await part.Load(services, root);
        }
        finally { IsLoading = false; }
    }
}

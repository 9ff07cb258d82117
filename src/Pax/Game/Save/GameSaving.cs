using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Gathers the practice into the save, record by record.</summary>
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

/// <summary>Gives the saved practice back to its systems. Whoever fails ends it: half a practice must not be played.</summary>
public sealed class PaxPersistentModelLoadService(Services services, IEnumerable<SavePart> parts)
{
    /// <summary>What is built or hired meanwhile was so before: nobody celebrates it again.</summary>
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

using Newtonsoft.Json;
using Pax.Engine;
using torvane.json;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>How a load ended.</summary>
public enum eSaveLoadResult
{
    NEW_GAME, LOADED,

    /// <summary>There is a newer save on the server, but it can't be had; what was found here serves.</summary>
    OLDER_COPY,

    /// <summary>The server holds a save and nothing can be read: a new game would overwrite it.</summary>
    FAILED,
}

/// <summary>Keeps the state of the game: in a file, and now and then a copy of it on the server.</summary>
public interface ISaveService
{
    T? GetPersistentModel<T>() where T : GamePersistentModelBase;
    Task<eSaveLoadResult> Load();

    /// <summary>However many ask in one frame, there is one save. True once it is on the disk.</summary>
    Task<bool> Save(bool isForced = false);
    void ResetPersistentModel();
}

/// <summary>Makes the state of a new game, and gathers that of the running one.</summary>
public interface IPersistentModelGeneratorService<out T>
{
    T CreateNewPersistentModel();
    T GeneratePersistentModel();
}

public sealed class SaveService<T>(
    World world, SaveSettings settings, IPersistentModelGeneratorService<T> generator, SaveJsonSystem json, UserModel player,
    SaveRemoteService remote, ServerTimeController serverTime) : ISaveService where T : GamePersistentModelBase, new()
{
    private const string LAST_SERVER_SAVE_TIME = nameof(LAST_SERVER_SAVE_TIME);

    private readonly AESDataEncoder _encoder = new(settings.passPhrase, settings.salt);
    private T? _model;
    private AsyncTask? _loading;
    private TaskCompletionSource<bool>? _asked;
    private bool _isForced;
    private int _lastTimestamp, _written;

    public TModel? GetPersistentModel<TModel>() where TModel : GamePersistentModelBase => _model as TModel;
    public void ResetPersistentModel() => _model = generator.CreateNewPersistentModel();

    public Task<eSaveLoadResult> Load()
    {
        var loading = LoadNow();
        _loading = loading;
        return loading;
    }

    /// <summary>No frame comes while the window is minimised, or after the last one: then it is written at once.</summary>
    public async Task<bool> Save(bool isForced = false)
    {
        if (_loading is { IsCompleted: false }) await _loading;
        _isForced |= isForced;
        if (_asked is { } known && !world.App.IsMinimized && !world.App.IsQuitting) return await known.Task;
        var asked = _asked ??= new TaskCompletionSource<bool>();
        if (!world.App.IsMinimized && !world.App.IsQuitting) await world.Loop.NextFrame();
        if (_asked != asked) return await asked.Task;
        _asked = null;
        var isWritten = await Write();
        asked.SetResult(isWritten);
        return isWritten;
    }

    /// <summary>The text is made at once, for the records are alive; everything else is done beside the game.</summary>
    private async Task<bool> Write()
    {
        string text;
        int timestamp;
        try
        {
            var model = generator.GeneratePersistentModel();
            model.timestamp = timestamp = _lastTimestamp = Math.Max(model.timestamp, _lastTimestamp);
            text = json.SerializeObject(model);
        }
        catch (Exception exception)
        {
            world.Log.Error(exception, "Failed to serialize save model.");
            return false;
        }
        var number = ++_written;
        var writing = world.Files.Write(settings.localSaveFilePath, () => number == _written ? _encoder.EncodeData(text) : null);
        if (IsServerDue()) SendToServer(text, timestamp);
        return await writing;
    }

    /// <summary>A last time that lies in the future comes from a clock that was set back.</summary>
    private bool IsServerDue()
    {
        var (isForced, since) = (_isForced, serverTime.Time - world.Preferences.GetInt(LAST_SERVER_SAVE_TIME));
        _isForced = false;
        return isForced || since > settings.minSecondsBetweenRemoteSaves || since < 0;
    }

    private void SendToServer(string text, int timestamp) => world.Loop.Start(async () =>
    {
        if (await remote.Save(settings.remoteSaveFilePath, text, timestamp)) world.Preferences.Set(LAST_SERVER_SAVE_TIME, serverTime.Time);
    });

    private async Task<eSaveLoadResult> LoadNow()
    {
        _model = generator.CreateNewPersistentModel();
        Keep(world.Files.ReadWhole(settings.localSaveFilePath, bytes => Parse(_encoder.DecodeData(bytes))));
        var isServerNewer = _model.timestamp < player.data_save_time;
        if (isServerNewer)
        {
            var copy = TryParse(await remote.LoadFromStorage(settings.remoteSaveFilePath), "storage")
                ?? TryParse(await remote.LoadByCall(settings.remoteSaveFilePath), "server");
            isServerNewer = copy is null;
            Keep(copy);
        }
        _lastTimestamp = _model.timestamp;
        if (isServerNewer) return _model.timestamp > 0 ? eSaveLoadResult.OLDER_COPY : eSaveLoadResult.FAILED;
        return _model.timestamp > 0 ? eSaveLoadResult.LOADED : eSaveLoadResult.NEW_GAME;
    }

    /// <summary>The newer one stays; of two equal ones that which is there.</summary>
    private void Keep(T? loaded)
    {
        if (loaded is not null && loaded.timestamp > _model!.timestamp) _model = loaded;
    }

    private T? TryParse(string? text, string source)
    {
        try
        {
            if (text is null || Parse(text) is not { } model) return null;
            world.Log.Info($"#Save# Loaded save data from {source}");
            return model;
        }
        catch (JsonException exception)
        {
            world.Log.Warning($"#Save# The copy from the {source} can't be read: {exception.Message}");
            return null;
        }
    }

    /// <summary>Into a fresh one, so that a record which an older save lacks is there all the same.</summary>
    private T? Parse(string text)
    {
        var model = new T();
        json.PopulateObject(text, model);
        return model;
    }
}

using System.Runtime.CompilerServices;
using System.Text;
using Autofac;
using Pax.Engine;
using torvane.json;
using Torvane.Online;

namespace Torvane.Core;

/// <summary>How a load ended.</summary>
public enum eSaveLoadResult
{
    NEW_GAME, LOADED,

    /// <summary>The latest save can't be read or can't be had; the newest of the others serves.</summary>
    OLDER_COPY,

    /// <summary>No save can be read any more, nor will that change. A new game begins; what is left of the old one lies aside.</summary>
    LOST,

    /// <summary>There is a save that can't be had now: a new game would overwrite it.</summary>
    FAILED,

    /// <summary>It comes from a newer version of the game: this one would lose what it doesn't know.</summary>
    NEWER,
}

/// <summary>Keeps the state of the game: in a file, and now and then a copy of it on the server.</summary>
public interface ISaveService
{
    T? GetPersistentModel<T>() where T : GamePersistentModelBase;
    void ResetPersistentModel();

    eSaveLoadResult LoadResult { get; }

    /// <summary>Call it after the login, which tells whether the server has something newer.</summary>
    Task<eSaveLoadResult> Load();

    /// <summary>However many ask in one frame, there is one save. True once it is on the disk.</summary>
    Task<bool> Save(bool isForced = false);

    /// <summary>
    /// Makes at once the save that was asked for in this frame. For whoever ends the game: in the next frame half of it would be gone.
    /// </summary>
    void Flush();
}

/// <summary>Makes the state of a new game, and gathers that of the running one.</summary>
public interface IPersistentModelGeneratorService<out T>
{
    T CreateNewPersistentModel();
    T GeneratePersistentModel();
}

public sealed class SaveService<T>(
    World world, SaveSettings settings, IPersistentModelGeneratorService<T> generator, SaveJsonSystem json, UserModel player,
    SaveRemoteService remote, ServerTimeController serverTime, CoreServerSettings server) : ISaveService, IDisposable
    where T : GamePersistentModelBase, new()
{
    private sealed class Heading : GamePersistentModelBase;

    private const string LAST_SERVER_SAVE_TIME = nameof(LAST_SERVER_SAVE_TIME);

    private readonly AESDataEncoder _encoder = new(settings.passPhrase, settings.salt, settings.encodeType);
    private T _model = generator.CreateNewPersistentModel();
    private AsyncTask _loading = AsyncTask.CompletedTask;

    /// <summary>The save that will be made in the next frame, for all who ask in this one.</summary>
    private TaskCompletionSource<bool>? _asked;
    private bool _isForced;
    private int _lastTimestamp;

    /// <summary>The newest text that waits for the disk, and the writing that will take it.</summary>
    private StrongBox<string?> _waiting = new();
    private Task<bool> _writing = AsyncTask.FromResult(true);
    private int _copiesOnTheirWay;
    private bool _isDisposed;

    public TModel? GetPersistentModel<TModel>() where TModel : GamePersistentModelBase => _model as TModel;
    public void ResetPersistentModel() => _model = generator.CreateNewPersistentModel();
    public eSaveLoadResult LoadResult { get; private set; }

    public async Task<eSaveLoadResult> Load()
    {
        var loading = LoadNow();
        _loading = loading;
        return LoadResult = await loading;
    }

    public async Task<bool> Save(bool isForced = false)
    {
        await _loading.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        _isForced |= isForced;
        var asked = _asked ??= new TaskCompletionSource<bool>();

        // No frame comes while the window is minimised, or after the last one.
        if (!world.App.IsMinimized && !world.App.IsQuitting) await world.Loop.NextFrame();
        if (asked == _asked) Flush();
        return await asked.Task;
    }

    public void Flush()
    {
        if (_asked is { } asked) world.Loop.Start(() => Answer(asked));
    }

    private async AsyncTask Answer(TaskCompletionSource<bool> asked)
    {
        _asked = null;
        var isSaved = !_isDisposed && await SaveNow();
        if (isSaved) world.Log.Info($"#Save# Saved save data to local file {settings.localSaveFilePath}");
        asked.SetResult(isSaved);
    }

    /// <summary>The game is gone, and nothing of it can be gathered.</summary>
    public void Dispose() => _isDisposed = true;

    private bool IsSending() => _copiesOnTheirWay > 0;

    /// <summary>The text is made at once, since play goes on changing the records. All else is done beside the game.</summary>
    private Task<bool> SaveNow()
    {
        try
        {
            var model = generator.GeneratePersistentModel();
            if (model.madeAt == 0) model.madeAt = model.timestamp;

            // After a clock was set back, older copies would look newer than this save, and the next start would take one of those.
            model.timestamp = _lastTimestamp = Math.Max(model.timestamp, _lastTimestamp);
            var text = json.SerializeObject(model);
            var writing = Write(text);
            if (IsServerDue()) world.Loop.Start(() => SendToServer(text, _lastTimestamp, writing));
            return writing;
        }
        catch (Exception exception)
        {
            world.Log.Error(exception, "Failed to serialize save model.");
            return AsyncTask.FromResult(false);
        }
    }

    /// <summary>
    /// Takes the place of a save that still waits for the disk, but not if something else waits behind that one, as the note of what the
    /// account has paid: killed between the two, the game would have given the goods for nothing.
    /// </summary>
    private Task<bool> Write(string text)
    {
        var waiting = world.Files.IsLast(_writing) ? _waiting : _waiting = new();
        if (Interlocked.Exchange(ref waiting.Value, text) is not null) return _writing;
        return _writing = world.Files.WriteSave(settings.localSaveFilePath, () =>
            _encoder.EncodeData(Interlocked.Exchange(ref waiting.Value, null)!));
    }

    /// <summary>A last time in the future comes from a clock that was set back since.</summary>
    private bool IsServerDue()
    {
        var isForced = _isForced;
        var since = serverTime.Time - world.Preferences.GetInt(LAST_SERVER_SAVE_TIME);
        _isForced = false;
        return isForced || !IsSending() && (since > settings.minSecondsBetweenRemoteSaves || since < 0);
    }

    private async AsyncTask SendToServer(string text, int timestamp, Task<bool> writing)
    {
        _copiesOnTheirWay++;
        world.App.HoldingUpTheEnd += IsSending;
        try
        {
            if (!await remote.Save(settings.remoteSaveFilePath, text, timestamp)) return;
            if (server.IsInsideTheGame && !await writing) return; // Its copy lies on the same disk.
            world.Preferences.Set(LAST_SERVER_SAVE_TIME, serverTime.Time);
            world.Log.Info("#Save# Saved save data to remote server.");
        }
        finally
        {
            _copiesOnTheirWay--;
            world.App.HoldingUpTheEnd -= IsSending;
        }
    }

    private async Task<eSaveLoadResult> LoadNow()
    {
        _model = generator.CreateNewPersistentModel();
        var local = world.Files.ReadWhole(
            settings.localSaveFilePath, bytes => Parse(_encoder.DecodeData(bytes)), out var isDamaged);
        if (local is not null) Keep(local, $"local file {settings.localSaveFilePath}");
        eSaveLoadResult? trouble = isDamaged ? eSaveLoadResult.LOST : null;
        if (_model.timestamp < player.data_save_time)
        {
            if (local is null) world.Log.Warning("#Save# Local load failed. Trying to load from remote.");
            world.Log.Info("#Save# Remote save is newer than local save model by " +
                $"{player.data_save_time - _model.timestamp} seconds. Loading remote save.");
            trouble = await LoadFromServer() ?? trouble;
        }

        // Also above that of a copy which can't be had: later it would pass for newer than what is played from here on.
        _lastTimestamp = Math.Max(_model.timestamp, player.data_save_time);
        if (_model.timestamp == 0) return trouble ?? eSaveLoadResult.NEW_GAME;
        if (IsNewer(_model)) return eSaveLoadResult.NEWER;
        return trouble is null ? eSaveLoadResult.LOADED : eSaveLoadResult.OLDER_COPY;
    }

    /// <summary>What is wrong with the server's save, if anything.</summary>
    private async Task<eSaveLoadResult?> LoadFromServer()
    {
        if (TryKeep(await remote.LoadWebRequest(settings.remoteSaveFilePath), "remote S3")) return null;
        if (await remote.LoadServerCall(settings.remoteSaveFilePath) is not { } answer) return eSaveLoadResult.FAILED;
        return TryKeep(answer, "remote server") ? null : eSaveLoadResult.LOST;
    }

    private bool TryKeep(string? text, string source)
    {
        if (text is null or "") return false;
        try
        {
            Keep(Parse(text), source);
            return true;
        }
        catch (Exception exception)
        {
            world.Log.Warning($"#Save# The copy from the {source} can't be read: {exception.Message}");
            world.Files.Write($"{settings.localSaveFilePath}.remote.broken", Encoding.UTF8.GetBytes(text));
            return false;
        }
    }

    /// <summary>The newer one stays; of two equal ones that which is there.</summary>
    private void Keep(T loaded, string source)
    {
        world.Log.Info($"#Save# Loaded save data from {source}.");
        if (loaded.timestamp > _model.timestamp) _model = loaded;
    }

    private bool IsNewer(T model) => model.form > generator.CreateNewPersistentModel().form;

    /// <summary>
    /// Reads into a fresh model, so that a record which an older save lacks is there all the same. Of a newer version's save only the
    /// heading is read: the rest may have another form.
    /// </summary>
    private T Parse(string text)
    {
        var model = new T();
        var known = json.DeserializeObject<Heading>(text)!;
        model.form = known.form;
        model.version = known.version;
        model.timestamp = known.timestamp;
        if (!IsNewer(model)) json.PopulateObject(text, model);
        return model.timestamp > 0 ? model : throw new InvalidDataException("It has no timestamp");
    }
}

/// <summary>The game brings its <see cref="IPersistentModelGeneratorService{T}"/>.</summary>
public sealed class SaveCoreInstaller<T> : Module where T : GamePersistentModelBase, new()
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(services => SaveSettings.Read(services.Resolve<World>())).SingleInstance();
        builder.RegisterTypes(typeof(SaveJsonSystem), typeof(SaveRemoteService)).SingleInstance();
        builder.RegisterType<SaveService<T>>().As<ISaveService>().SingleInstance();
    }
}

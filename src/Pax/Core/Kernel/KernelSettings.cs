using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>A scene that the kernel can enter. With a controller, or loaded alone, it is a main scene: one at a time.</summary>
public sealed class SceneModel
{
    public enum LOAD_TYPE { SYNC, ADDITIVE_SYNC, ASYNC, ADDITIVE_ASYNC }

    public required int id { get; init; }
    public required string sceneName { get; init; }

    /// <summary>Name of the object that carries the scene's <see cref="SceneController"/>.</summary>
    public string sceneControllerName { get; init; } = "";
    public LOAD_TYPE loadType { get; init; } = LOAD_TYPE.ASYNC;

    /// <summary>Of the load that runs, from 0 to 1.</summary>
    public float loadProgress { get; internal set; }

    public bool isAdditive => loadType is LOAD_TYPE.ADDITIVE_SYNC or LOAD_TYPE.ADDITIVE_ASYNC;
    public bool isAsync => loadType is LOAD_TYPE.ASYNC or LOAD_TYPE.ADDITIVE_ASYNC;
}

public sealed class KernelSettings
{
    public enum LANGUAGE_CODE { DISABLED, ES, EN, DE, PT, RU, IT, FR, ZH, ZH_TW, JA }

    public IReadOnlyList<SceneModel> scenes { get; init; } = [];

    /// <summary>A change into this scene runs no enter tasks: the boot does that.</summary>
    public int initialSceneId { get; init; }

    /// <summary>In seconds: after a longer pause the game starts anew.</summary>
    public float maxMinimizedDuration { get; init; } = 60;

    /// <summary>In seconds without a touch.</summary>
    public float maxInactivityDuration { get; init; } = 60;

    /// <summary>Once the player has gone on at another device, calls from here end without calling anybody back.</summary>
    public bool BlockCallOnInvalidSession { get; init; } = true;

    /// <summary>The language of a development build.</summary>
    public LANGUAGE_CODE forcedLanguage { get; init; }

    public SceneModel? GetSceneById(int id) => scenes.FirstOrDefault(scene => scene.id == id);
    public SceneModel? GetSceneByName(string sceneName) => scenes.FirstOrDefault(scene => scene.sceneName == sceneName);
}

/// <summary>What differs between places where the game is given out.</summary>
public sealed class GameSettings
{
    public const string File = "settings/game.json";

    /// <summary>Sent with every call to the server.</summary>
    public float APP_VERSION { get; init; } = 0.1f;

    /// <summary>The page with the newest version, where players also rate the game; empty without one.</summary>
    public string URL_GOOGLE_PLAY { get; init; } = "";

    /// <summary>Nobody is guided.</summary>
    public bool TUTORIAL_DISABLED { get; init; }
    public bool DISABLE_REBUILD_WAREHOUSES_IN_QUESTS { get; init; }

    /// <summary>In seconds.</summary>
    public int CLANS_CACHE_EXPIRATION_TIME { get; init; } = 60;
    public Color NOTIFICATION_ICON_BACKGROUND_COLOR { get; init; } = Color.Black;

    public static GameSettings Read(World world) =>
        JsonConvert.DeserializeObject<GameSettings>(world.Content.ReadText(File) ?? "") ?? new GameSettings();
}

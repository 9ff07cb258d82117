using System.Numerics;
using Pax.Engine;

namespace Torvane.FSM;

/// <summary>
/// The machine that drives somebody, with the machines below it. Its variables are known by name: one that it lacks is logged
/// and reads as nothing.
/// </summary>
public interface IFsm
{
    string Name { get; }

    /// <summary>The name of the machine below that is live, or "Main".</summary>
    string FsmEnabled { get; }
    IFsm? Parent { get; }
    bool IsEnabled { get; }

    /// <summary>From now on it takes no way to another state, whatever it is told: its owner is about to end.</summary>
    bool IsClosing { get; set; }

    void Initialize();
    void Dispose();
    void Tick(float deltaTime);
    void Enable();
    void Disable();

    /// <summary>Tells it whom it drives.</summary>
    void SetReferences(object controller);
    void SendEvent(string eventName);

    /// <summary>The global ones also reach every machine below.</summary>
    void SetGlobalFloat(string parameterName, float value);
    void SetGlobalInt(string parameterName, int value);
    void SetGlobalString(string parameterName, string value);
    void SetGlobalBool(string parameterName, bool value);
    void SetFloat(string parameterName, float value);
    void SetInt(string parameterName, int value);
    void SetString(string parameterName, string value);
    void SetBool(string parameterName, bool value);
    void SetVector3(string parameterName, Vector3 value);
    void SetQuaternion(string parameterName, Quaternion value);
    void SetSceneObject(string parameterName, SceneObject value);
    float GetFloat(string parameterName);
    int GetInt(string parameterName);
    string GetString(string parameterName);
    bool GetBool(string parameterName);
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.FSM;

/// <summary>
/// The state machine that drives a person, with its sub-machines. Variables are addressed by name. A missing one is logged, and reads as 0,
/// false or an empty text.
/// </summary>
public interface IFsm
{
    string Name { get; }

    /// <summary>The name of the sub-machine that is switched on, or "Main" if none is.</summary>
    string FsmEnabled { get; }
    IFsm? Parent { get; }
    bool IsEnabled { get; }

    /// <summary>Whether events no longer lead to another state. Set while the machine's owner is being disposed.</summary>
    bool IsClosing { get; set; }

    void Initialize();
    void Dispose();
    void Tick(float deltaTime);
    void Enable();
    void Disable();

    /// <summary>Tells the machine which person it drives.</summary>
    void SetReferences(object controller);
    void SendEvent(string eventName);

    /// <summary>Sets a variable in this machine and in all its sub-machines, as the other global setters do.</summary>
    void SetGlobalFloat(string parameterName, float value);
    void SetGlobalInt(string parameterName, int value);
    void SetGlobalString(string parameterName, string value);
    void SetGlobalBool(string parameterName, bool value);

    /// <summary>Sets a variable in this machine only, as all setters without "Global" do.</summary>
    void SetFloat(string parameterName, float value);
    void SetInt(string parameterName, int value);
    void SetString(string parameterName, string value);
    void SetBool(string parameterName, bool value);

    /// <summary>Sets a vector in this machine. Does nothing, and logs nothing, if the machine has no such variable.</summary>
    void SetVector3(string parameterName, Vector3 value);
    void SetQuaternion(string parameterName, Quaternion value);
    void SetSceneObject(string parameterName, SceneObject value);
    float GetFloat(string parameterName);
    int GetInt(string parameterName);
    string GetString(string parameterName);
    bool GetBool(string parameterName);
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.FSM;

/// <summary>A state machine whose sub-machines exist from the start, as components on objects below its own.</summary>
public class Fsm : StateMachine, IFsm
{
    IFsm? IFsm.Parent => Parent as IFsm;

    public string FsmEnabled
    {
        get
        {
            foreach (var child in Children)
                if (child.IsEnabled) return child.Name;
            return "Main";
        }
    }

    /// <summary>
    /// Resets the variables, injects the services of all actions, and leaves the machine and its sub-machines switched off. Called for each
    /// new owner.
    /// </summary>
    public void Initialize()
    {
        SetUp();
        foreach (var state in Graph.States)
            foreach (var action in state.Actions) Object.Services?.Fill(action);
        foreach (var child in Children) (child as IFsm)?.Initialize();
        InitializeInternal();
    }

    public void Dispose()
    {
        DisposeInternal();
        Disable();
        foreach (var child in Children) (child as IFsm)?.Dispose();
    }

    public virtual void SetReferences(object controller) { }

    public void SetGlobalFloat(string parameterName, float value) => SetGlobal(parameterName, value);
    public void SetGlobalInt(string parameterName, int value) => SetGlobal(parameterName, value);
    public void SetGlobalString(string parameterName, string value) => SetGlobal(parameterName, value);
    public void SetGlobalBool(string parameterName, bool value) => SetGlobal(parameterName, value);
    public void SetFloat(string parameterName, float value) => Set(this, parameterName, value);
    public void SetInt(string parameterName, int value) => Set(this, parameterName, value);
    public void SetString(string parameterName, string value) => Set(this, parameterName, value);
    public void SetBool(string parameterName, bool value) => Set(this, parameterName, value);
    public void SetVector3(string parameterName, Vector3 value) => TrySet(this, parameterName, value);
    public void SetQuaternion(string parameterName, Quaternion value) => TrySet(this, parameterName, value);
    public void SetSceneObject(string parameterName, SceneObject value) => TrySet(this, parameterName, value);
    public float GetFloat(string parameterName) => Get(parameterName, 0f);
    public int GetInt(string parameterName) => Get(parameterName, 0);
    public string GetString(string parameterName) => Get(parameterName, "");
    public bool GetBool(string parameterName) => Get(parameterName, false);

    protected virtual void InitializeInternal() { }
    protected virtual void DisposeInternal() { }

    private void SetGlobal<T>(string name, T value)
    {
        Set(this, name, value);
        foreach (var child in Children) Set(child, name, value);
    }

    private static void Set<T>(StateMachine machine, string name, T value)
    {
        if (!TrySet(machine, name, value)) LogMissing(machine, name);
    }

    private static bool TrySet<T>(StateMachine machine, string name, T value)
    {
        if (machine.Graph.Find<T>(name) is not { } variable) return false;
        variable.Value = value;
        return true;
    }

    private T Get<T>(string name, T valueIfMissing)
    {
        if (Graph.Find<T>(name) is { } variable) return variable.Value;
        LogMissing(this, name);
        return valueIfMissing;
    }

    private static void LogMissing(StateMachine machine, string variable) =>
        machine.World.Log.Error($"Fsm {machine.Name} has no variable named {variable}");
}

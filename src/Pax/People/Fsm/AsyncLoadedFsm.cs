namespace Torvane.FSM;

/// <summary>A state machine that gets machines below it when they are first needed, from templates, and keeps them.</summary>
public class AsyncLoadedFsm : Fsm
{
    /// <summary>Tells a graph that it can't go on as it was meant to.</summary>
    public const string ERROR_EVENT = "ERROR";

    private SubFSMLoader? _fsmLoader;

    /// <summary>Where the templates of its machines are: folder/prefix and name.</summary>
    public string folderPath { get; set; } = "";
    public string prefix { get; set; } = "";

    /// <summary>Whom the machine drives.</summary>
    protected object? controller { get; private set; }

    public override void SetReferences(object controller) => this.controller = controller;

    /// <summary>
    /// Switches a machine below this one on, from the next tick until it is switched off. It knows what this one knows. Others
    /// below stay as they are. If there is none, the graph hears "ERROR", or it would wait for ever.
    /// </summary>
    public void EnableSubFsm(string subFsmName)
    {
        _fsmLoader ??= new SubFSMLoader(folderPath, prefix, Object);
        if (_fsmLoader.Load(subFsmName) is not { } machine)
        {
            SendEvent(ERROR_EVENT);
            return;
        }
        if (!Children.Contains(machine)) Children.Add(machine);
        machine.Graph.TakeVariables(Graph);
        if (controller is not null) machine.SetReferences(controller);
        machine.Object.ActiveSelf = true;
        machine.Enable();
    }
}

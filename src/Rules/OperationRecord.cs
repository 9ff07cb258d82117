namespace torvane.records;

/// <summary>Result of an operation. If it was refused, the message and error code say why.</summary>
public class OperationRecord
{
    public int time;
    public bool success;
    public string? message;
    public int errorCode;
}

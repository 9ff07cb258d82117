namespace torvane.records;

/// <summary>How an operation ended.</summary>
public class OperationRecord
{
    public int time;
    public bool success;
    public string? message;
    public int errorCode;
}

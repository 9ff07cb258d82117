namespace Torvane.Online;

public sealed record ImpressionDataAdEvent(
    string Name, string Currency, double Value, string Precision, string AdNetwork, string Country,
    string IDFA, string IDFV) : IEvent;

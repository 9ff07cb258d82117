using Newtonsoft.Json;

namespace Torvane.Online;

/// <summary>Asks the server whether advertisers may follow the player.</summary>
public sealed class CallAdvertisingTrackingRequest() : CallBase("Config/AdvertisingTrackingRequest", ECallSession.None)
{
    [JsonProperty] public bool showPrevious { get; private set; }
    [JsonProperty] public bool isEnabled { get; private set; }
}

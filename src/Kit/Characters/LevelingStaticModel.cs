using Newtonsoft.Json;

namespace Torvane.Core;

public class LevelingStaticModel
{
    public string id = "";

    [JsonProperty]
    protected List<float>? curve;

    [JsonIgnore]
    public List<float>? Curve => curve is null ? null : [.. curve];
}

using System.Collections;
using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Online;

public sealed class GeoIpResult
{
    /// <summary>"ND" when nobody knows.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string geoplugin_countryCode = "ND";
}

/// <summary>Finds out the player's country. It is a courtesy: without an answer the game goes on.</summary>
public sealed class CallGeoIp(World world, Http http, CoreServerSettings settings, IAnalyticsProvider analytics)
{
    private const string CacheKey = "geoip_data";
    private GeoIpResult _geoData = new();

    /// <summary>"ND" until it is known.</summary>
    public string CountryCode => _geoData.geoplugin_countryCode;

    /// <summary>With an answer kept from an earlier start it calls back at once; the new one serves the next start.</summary>
    public void Localize(Action<GeoIpResult> onDone)
    {
        // Only the latest start may go on from here, or two logins would end each other's session.
        world.Routines.StopAll(this);
        var isKnown = Read(world.Preferences.GetText(CacheKey));
        if (isKnown) onDone(_geoData);
        world.Routines.Start(LookUp(isKnown ? null : onDone), this);
    }

    private IEnumerator LookUp(Action<GeoIpResult>? onDone)
    {
        using var transfer = http.Get(settings.GeoIpURL, CallUserRegisterLoginBase.SecondsForLogin);
        while (!transfer.IsDone) yield return null;

        // The answer holds the player's address, so only its status is logged.
        var answer = transfer.Answer;
        world.Log.Info($"#networking# Geo ip result: {answer.Status}");
        if (answer.Status == 200)
        {
            if (Read(answer.Text)) world.Preferences.Set(CacheKey, answer.Text);
            else analytics.SendEvent(new ErrorEvent("GEOIP_FAILED", ErrorEvent.ESeverity.Error, "Failed to get Geo IP"));
        }
        onDone?.Invoke(_geoData);
    }

    private bool Read(string text)
    {
        try
        {
            if (JsonConvert.DeserializeObject<GeoIpResult>(text) is not { } result) return false;
            _geoData = result;
            return true;
        }
        catch (JsonException) { return false; }
    }
}

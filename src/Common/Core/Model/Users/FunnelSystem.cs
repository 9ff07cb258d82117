namespace Torvane.Core.Game.Funnel;

public sealed record FunnelSettings(params string[] funnelNames);

/// <summary>
/// The marketing funnel through which the player found the game. The server sends its index, and this class finds its name for analytics
/// events about sales.
/// </summary>
public sealed class FunnelSystem(FunnelSettings settings, UserModel userModel)
{
    public bool HasFunnel => userModel.funnel >= 0 && userModel.funnel < settings.funnelNames.Length;
    public string FunnelId => HasFunnel ? settings.funnelNames[userModel.funnel] : "";
}

namespace Torvane.Core.Game.Funnel;

public sealed record FunnelSettings(params string[] funnelNames);

/// <summary>
/// How the player came to the game, as the server tells it. Reports about the server's own sales name it, and nobody in this game buys
/// there.
/// </summary>
public sealed class FunnelSystem(FunnelSettings settings, UserModel userModel)
{
    public bool HasFunnel => userModel.funnel >= 0 && userModel.funnel < settings.funnelNames.Length;
    public string FunnelId => HasFunnel ? settings.funnelNames[userModel.funnel] : "";
}

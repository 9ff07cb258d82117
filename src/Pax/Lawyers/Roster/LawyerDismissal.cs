using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Asks the player to confirm that he wants to dismiss a lawyer, and then dismisses her.</summary>
public sealed class LawyerDismissal(World world, LawyersSystem lawyers, BinaryChoicePopupController question)
{
    /// <param name="onFired">Called after the lawyer was dismissed, but not if the player refuses.</param>
    public void ConfirmAndFire(LawyerController lawyer, Action? onFired = null)
    {
        var texts = world.Texts;
        var message = texts.Get("UI_FIRE_LAWYER_SURE_DESC");
        if (lawyer.LawyerModel.FromGacha)
            message = string.Format(
                texts.Get("UI_FIRE_GACHA_LAWYER_SURE_DESC"), lawyers.GetTokensForFiringLawyer(lawyer).ToDotSeparated("N0"));
        question.ShowMenu(
            texts.Get("UI_FIRE_LAWYER_SURE_TITLE"), message, texts.Get("UI_RETURN"), texts.Get("UI_FIRE"), confirmTone: Tone.Red,
            onRejectCallback: null, onConfirmCallback: () =>
            {
                lawyers.FireLawyer(lawyer);
                onFired?.Invoke();
            });
    }
}

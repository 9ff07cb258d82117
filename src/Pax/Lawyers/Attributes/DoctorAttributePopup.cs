using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Globals;
using Torvane.Pax.GameUi;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

public enum eAttributeActionType { ADD, REMOVE }

/// <summary>
/// A lawyer tells, in her own words, that she has a new gift or has lost one. Only then it comes to her others, or goes from them.
/// </summary>
public sealed class DoctorAttributePopup : PaxMenu
{
    private const float Pause = 1;

    private LawyerDetailInfoWidget _lawyerWidget = null!;
    private LawyerInfoAttributeWidget _attributeWidget = null!;
    private Group _banner = null!;
    private Label _words = null!, _tag = null!, _description = null!;
    private Sequence? _telling;
    private List<AttributeModel> _giftsBefore = [], _giftsAfter = [];
    private eAttributeActionType _actionType;

    [Inject] private readonly IGlobalsSystem _globals = null!;
    [Inject] private readonly ISoundService _sounds = null!;

    /// <summary>The gift has come or gone already. She looks as before.</summary>
    public void SetData(LawyerController lawyer, AttributeModel attribute, eAttributeActionType actionType)
    {
        var (isNew, texts) = (actionType == eAttributeActionType.ADD, World.Texts);
        _actionType = actionType;
        (_giftsBefore, _giftsAfter) = ([.. lawyer.LawyerModel.Attributes], [.. lawyer.LawyerModel.Attributes]);
        if (isNew) _giftsBefore.Remove(attribute);
        else _giftsBefore.Insert(World.Random.Int(0, _giftsBefore.Count + 1), attribute);

        _telling?.Kill();
        _banner.Alpha = 0;
        _lawyerWidget.SetLawyer(lawyer);
        _lawyerWidget.ShowMood(lawyer.LawyerModel.PreviousState);
        _lawyerWidget.Attributes!.SetAttributes(_giftsBefore);
        _attributeWidget.SetAttribute(attribute);
        Popup!.Title.Text = texts.Get(isNew ? "UI_NEW_ATTRIBUTE_TITLE" : "UI_LOST_ATTRIBUTE_TITLE");
        _tag.Text = texts.Get(isNew ? "UI_NEW_ATTRIBUTE_TAG" : "UI_LOST_ATTRIBUTE_TAG");
        _tag.Color = isNew ? Theme.Good : Theme.Bad;
        _description.Text = attribute.GetDescription(texts);
        (_words.Text, _words.VisibleCharacters) = (PickLine(isNew ? "EV_GAIN_ATTRIBUTE" : "EV_LOSE_ATTRIBUTE"), 0);
    }

    protected override void Compose(Layout ui)
    {
        var panel = ui.Panel();
        var inside = new Layout(panel.Object);
        _lawyerWidget = LawyerCards.Details(inside);
        _words = inside.Label("Words", TextStyle.Message).High(52);
        var banner = ui.Panel(_tag = ui.Label("Tag", TextStyle.CardTitle));
        _attributeWidget = LawyerInfoAttributeWidget.Make(new Layout(banner.Object), isLarge: true);
        _description = new Layout(banner.Object).Label("Description", TextStyle.Second);
        _banner = banner.Object.Need<Group>();
        ui.Popup(PopupPlace.Question, "", "book", panel, banner,
            closeButton = ui.Button("DoctorAttributePopupClose", "UI_ACCEPT", () => { }, Tone.Green));
    }

    /// <summary>Letter by letter, as she speaks.</summary>
    protected override void PostShow()
    {
        var seconds = _words.Characters / _globals.GetFloat("DOCTOR_DIALOGUE_REVEAL_SPEED");
        _telling = World.Tweens.Sequence(_words).Interval(Pause)
            .Append(() => _sounds.PlaySound(_actionType == eAttributeActionType.ADD ? Sounds.DialogSmile : Sounds.DialogShy))
            .Append(_words.ShowTo(_words.Characters, seconds))
            .Interval(Pause)
            .Append(() => _lawyerWidget.Attributes!.SetAttributes(_giftsAfter))
            .Append(_banner.FadeTo(1, Theme.FadeSeconds));
    }

    protected override void PreHide() => _telling?.Kill();

    private string PickLine(string kind)
    {
        var number = World.Random.Int(1, _globals.GetInt($"{kind}_DIALOGUE_AMOUNT") + 1);
        return World.Texts.Get($"{kind}_{number:00}", "EVENTS");
    }
}

public sealed class DoctorAttributePopupController : MenuController<DoctorAttributePopup>
{
    public void ShowMenu(LawyerController lawyer, AttributeModel attribute, eAttributeActionType actionType)
    {
        menu.SetData(lawyer, attribute, actionType);
        ShowMenu();
    }
}

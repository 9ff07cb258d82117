using Pax.Engine;
using Torvane.Globals;
using Torvane.Pax.GameUi;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

public enum eAttributeActionType { ADD, REMOVE }

/// <summary>A lawyer tells, in her own words, that she has a new gift or has lost one.</summary>
public sealed class DoctorAttributePopup : PaxMenu
{
    private LawyerDetailInfoWidget _lawyerWidget = null!;
    private LawyerInfoAttributeWidget _attributeWidget = null!;
    private Label _words = null!, _tag = null!;

    [Inject] private readonly IGlobalsSystem _globals = null!;

    public void SetData(LawyerController lawyer, AttributeModel attribute, eAttributeActionType actionType)
    {
        var (isNew, texts) = (actionType == eAttributeActionType.ADD, World.Texts);
        _lawyerWidget.SetLawyer(lawyer);
        _attributeWidget.SetAttribute(attribute);
        Popup!.Title.Text = texts.Get(isNew ? "UI_NEW_ATTRIBUTE_TITLE" : "UI_LOST_ATTRIBUTE_TITLE");
        _tag.Text = texts.Get(isNew ? "UI_NEW_ATTRIBUTE_TAG" : "UI_LOST_ATTRIBUTE_TAG");
        _tag.Color = isNew ? Theme.Good : Theme.Bad;
        var line = isNew ? "EV_GAIN_ATTRIBUTE" : "EV_LOSE_ATTRIBUTE";
        var number = World.Random.Int(1, _globals.GetInt($"{line}_DIALOGUE_AMOUNT"));
        (_words.Text, _words.VisibleCharacters) = (texts.Get($"{line}_{number:00}", "EVENTS"), 0);
    }

    protected override void Compose(Layout ui)
    {
        var gift = ui.Column();
        _attributeWidget = LawyerInfoAttributeWidget.Make(new Layout(gift.Object), isLarge: true);
        var portrait = ui.Portrait("", Rarity.Common, 112, eRarity.COMMON.TextKey());
        var (person, words) = (ui.Label("PersonName", TextStyle.RowTitle), _words = ui.Label("Words", TextStyle.Body));
        _lawyerWidget = portrait.Object.Add<LawyerDetailInfoWidget>(widget =>
            (widget.Portrait, widget.PersonName) = (portrait.Object.Get<Portrait>()!, person));
        ui.Popup(PopupPlace.Question, "", "book",
            ui.Panel(ui.Row(portrait, ui.Column(person, words).Share()).Gap(14),
                _tag = ui.Label("Tag", TextStyle.CardTitle), gift),
            closeButton = ui.Button("DoctorAttributePopupClose", "UI_ACCEPT", () => { }, Tone.Green));
    }

    /// <summary>Letter by letter, as she speaks.</summary>
    protected override void PostShow()
    {
        var seconds = _words.Characters / _globals.GetFloat("DOCTOR_DIALOGUE_REVEAL_SPEED");
        World.Tweens.FromTo(_words, 0, letters => _words.VisibleCharacters = (int)letters, _words.Characters, seconds);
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

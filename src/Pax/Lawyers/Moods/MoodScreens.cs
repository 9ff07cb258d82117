namespace Torvane.Pax.Lawyers;

public sealed class MoodScreens(SalaryIncreasePopupController salary, DoctorAttributePopupController attributes) : IMoodScreens
{
    public void AskForRaise(LawyerController lawyer) => salary.ShowMenu(lawyer);

    public void ShowAttributeChange(LawyerController lawyer, AttributeModel talent, eAttributeActionType change) =>
        attributes.ShowMenu(lawyer, talent, change);
}

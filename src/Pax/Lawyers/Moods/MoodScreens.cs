namespace Torvane.Pax.Lawyers;

public sealed class MoodScreens(SalaryIncreasePopupController salary, DoctorAttributePopupController gifts) : IMoodScreens
{
    public void AskForRaise(LawyerController lawyer) => salary.ShowMenu(lawyer);

    public void ShowGift(LawyerController lawyer, AttributeModel gift, eAttributeActionType what) => gifts.ShowMenu(lawyer, gift, what);
}

using Autofac;

namespace Torvane.Pax.GameUi;

/// <summary>Registers the user interface, the general popups, and the menus of rooms.</summary>
public sealed class GameUiModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<UIButtonVisibilityService>().SingleInstance();
        builder.AddMenu<GenericPopup, GenericPopupController>();
        builder.AddMenu<BinaryChoicePopup, BinaryChoicePopupController>();
        builder.AddMenu<StarsPopup, StarsPopupController>();
        builder.AddMenu<LoadingPopup, LoadingPopupController>();
        builder.AddMenu<NotEnoughGemsPopup, NotEnoughGemsPopupController>();
        builder.AddMenu<FinishWaitPopup, FinishWaitPopupController>();
        builder.AddMenu<BaseRoomMenu, BaseRoomMenuController<BaseRoomMenu>>();
        builder.AddMenu<OfficeRoomMenu, OfficeRoomMenuController>();
        builder.AddMenu<OfficeRoomEmployeeInfoMenu, OfficeRoomEmployeeInfoMenuController>();
        builder.AddMenu<BuildMenu, BuildMenuController>();
        builder.AddMenu<ManagementRoomMenu, ManagementRoomMenuController>();
        builder.AddMenu<NewBuildingsMenu, NewBuildingsMenuController>();
        builder.HudButton<NewBuildingsMenuController>("BuildingsButton", menu => menu.ShowMenu());
    }
}

using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Economy;

/// <summary>Carries out the skills that act at once: the leap in time, and the couriers who help for a while ("cousins").</summary>
public sealed class PaxSkillApplicatorService(
    IZonesSystem zones, EmployeesSystem employees, ITimeWarpService timeWarp, World world)
{
    private const float SecondsBetweenCousins = 0.5f;
    [NeedsRow("people")] private const string Cousin = "GHOST_DELIVERY";

    private int _ghostBoothIdx;

    /// <summary>The button from which the coins of a leap in time fly to the counter; null for the middle of the window.</summary>
    public Area? ApplicationOrigin { get; set; }

    public void ApplySkill(SkillController skill)
    {
        if (skill.StaticModel.type == eSkillType.TIME_WARP) timeWarp.Leap(skill.StaticModel.value, ApplicationOrigin);
        else if (skill.StaticModel.type == eSkillType.LIGHTING_SQUAD) GenerateTemporaryDeliveryWorkers(skill.StaticModel.value);
    }

    /// <summary>Hires temporary couriers one after the other. They are spread over the delivery counters that are built.</summary>
    private void GenerateTemporaryDeliveryWorkers(int count)
    {
        var booths = zones.Find<DeliveryBoothController>(booth => booth is { IsBuilt: true, IsTemporary: false });
        if (booths.FirstOrDefault()?.Hierarchy.ParentZone is not PaxZoneController { View: { } view } room) return;
        var capacity = booths.Max(booth => booth.StatsController.Total(eBonusType.UPGRADE_CAPACITY));
        for (var i = 0; i < count; i++)
        {
            var booth = booths[i % booths.Count];
            world.Tweens.Sequence(view).Interval(i * SecondsBetweenCousins).Append(() => AddTemporaryCourier(room, booth, capacity));
        }
    }

    /// <summary>Hires a temporary courier, and creates a temporary counter for him at the place of an existing one.</summary>
    private void AddTemporaryCourier(PaxZoneController room, DeliveryBoothController booth, float capacity)
    {
        var zone = zones.Create($"GHOST_BOOTH_{_ghostBoothIdx++}", PaxZonesConstants.GHOST_DELIVERY_BOOTH_ID);
        if (booth.View is not { } counter || zone is not DeliveryBoothController ghost) return;
        ghost.model.isTemporary = true;
        ghost.model.level = 1;
        ghost.StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, capacity);
        ghost.BindView(CityScene.AddSpotForExtraCourier(counter));
        room.Hierarchy.Add(ghost);
        employees.HireEmployee(Cousin, ghost, isTemporary: true);
    }
}

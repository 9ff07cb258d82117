using Pax.Engine;

namespace Torvane.Pax.Game;

public sealed class PaxZoneModelFactory(PaxGameStaticModel data, World world) : IZoneModelFactory
{
    public ZoneModel? Create(string id, string templateId)
    {
        if (data.GetZone(templateId) is { } template) return new PaxZoneModel(id, template);
        world.Log.Error($"Failed to create zone model {id}. No static model {templateId} found.");
        return null;
    }
}

/// <summary>Each kind of zone has its own controller; the tables name it.</summary>
public sealed class PaxZoneControllerFactory(Services services, World world) : IZoneControllerFactory
{
    private static readonly Dictionary<string, Func<PaxZoneModel, PaxZoneController>> s_controllers = new()
    {
        ["default"] = model => new PaxZoneController(model),
        ["BaseRoom"] = model => new BaseRoomController(model),
        ["DeliveryRoom"] = model => new BaseRoomController(model),
        ["Rescue"] = model => new BaseRoomController(model),
        ["ShelterArea"] = model => new ShelterAreaZoneController(model),
        ["ReceptionBooth"] = model => new ReceptionBoothController(model),
        ["Reception"] = model => new ReceptionController(model),
        ["Shop"] = model => new ShopZoneController(model),
        ["ShopStand"] = model => new ShopStandZoneController(model),
        ["DeliveryBooth"] = model => new DeliveryBoothController(model),
        ["GhostDeliveryBooth"] = model => new DeliveryBoothController(model),
        ["OfficeRoom"] = model => new OfficeRoomController(model),
        ["MeetingRoom"] = model => new MeetingRoomController(model),
        ["Generator"] = model => new GeneratorZoneController(model),
        ["Tabbit"] = model => new TabbitZoneController(model),
    };

    internal static IReadOnlyCollection<string> Types => s_controllers.Keys;

    public ZoneController? Create(ZoneModel model)
    {
        if (model is not PaxZoneModel known) return null;
        var type = known.template.controllerType;
        if (!s_controllers.ContainsKey(type)) world.Log.Error($"Controller of type {type} not found. Using default.");
        var zone = s_controllers.GetValueOrDefault(type, s_controllers["default"])(known);
        services.Fill(zone);
        return zone;
    }
}

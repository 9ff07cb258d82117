using Pax.Engine;
using static Torvane.Pax.Game.PaxZonesConstants;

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

/// <summary>Creates the controller of a zone, of the class that the column `controllerType` of the table `zones` names.</summary>
public sealed class PaxZoneControllerFactory(Services services, World world) : IZoneControllerFactory
{
    private static readonly Dictionary<string, Func<PaxZoneModel, PaxZoneController>> s_controllers = new()
    {
        ["default"] = model => new PaxZoneController(model),
        ["BaseRoom"] = model => new BaseRoomController(model),
        [DELIVERY_TYPE] = model => new BaseRoomController(model),
        ["Rescue"] = model => new RescueZoneController(model),
        [SHELTER_AREA_TYPE] = model => new ShelterAreaZoneController(model),
        [RECEPTION_BOOTH_TYPE] = model => new ReceptionBoothController(model),
        [RECEPTION_TYPE] = model => new ReceptionController(model),
        [SHOP_TYPE] = model => new ShopZoneController(model),
        [SHOP_STAND_TYPE] = model => new ShopStandZoneController(model),
        [DELIVERY_BOOTH_TYPE] = model => new DeliveryBoothController(model),
        [GHOST_DELIVERY_BOOTH_TYPE] = model => new DeliveryBoothController(model),
        [OFFICEROOM_TYPE] = model => new OfficeRoomController(model),
        [MEETINGROOM_TYPE] = model => new MeetingRoomController(model),
        [CUBICLE_TYPE] = model => new CubicleController(model),
        [GENERATOR_TYPE] = model => new GeneratorZoneController(model),
        [TABBIT_TYPE] = model => new TabbitZoneController(model),
    };

    internal static IReadOnlyCollection<string> Types => s_controllers.Keys;

    /// <summary>Whether rooms with this `controllerType` hire somebody.</summary>
    internal static bool HasEmployee(string type) =>
        s_controllers[type](new PaxZoneModel("", new PaxZoneStaticModel())) is PaxEmployeeZoneController;

    public ZoneController? Create(ZoneModel model)
    {
        if (model is not PaxZoneModel known)
        {
            world.Log.Error($"Failed to create controller for zone {model.id}. Model provided could not be casted correctly.");
            return null;
        }
        var type = known.template.controllerType;
        if (!s_controllers.ContainsKey(type)) world.Log.Error($"Controller of type {type} not found. Using default.");
        var zone = s_controllers.GetValueOrDefault(type, s_controllers["default"])(known);
        services.Fill(zone);
        return zone;
    }
}

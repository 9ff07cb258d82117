using Autofac;

namespace Torvane.Pax.Commerce;

/// <summary>Which offices take whose case.</summary>
public sealed class SeasonProceduresFeature(IZonesSystem zones)
{
    /// <summary>Built or not: whoever stands before a closed door shows the player what to build. Without a case there is none.</summary>
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) =>
        client.PetManagement.Pet?.PetModel.Treatment is { } treatment
            ? zones.Find<OfficeRoomController>(office => office.ProcedureType == treatment.StaticModel.id) : [];
}

public sealed class SeasonProceduresModule : GameModule
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<SeasonProceduresFeature>().SingleInstance();
}

using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Cameras;

namespace Pax.Gallery;

/// <summary>Brings a new game quickly to where there is something to see. Players don't have this.</summary>
internal static class Shortcuts
{
    public static readonly Dictionary<string, Action<Services>> All = new()
    {
        ["rich"] = FillVault,
        ["built"] = BuildAll,
        ["staffed"] = services =>
        {
            BuildAll(services);
            HireAll(services);
        },
        ["busy"] = Hurry,
        ["much"] = BuildMuch,
        ["crowded"] = services =>
        {
            All!["staffed"](services);
            foreach (var helper in services.Resolve<PaxGameStaticModel>().managers.Keys) services.Resolve<IManagerService>().HireManager(helper);
            services.Resolve<World>().Loop.Start(() => ClientStream.Send(services));
        },
        ["companions"] = ShowCompanions,
        ["banner"] = services =>
        {
            var booth = services.Resolve<IZonesSystem>().Find("DELIVERY_BOOTH_04")!;
            booth.model.level = booth.model.template.maxLevel - 1;
            booth.Build.LevelUp();
            booth.Build.FinishBuildingProcess();
        },
    };

    /// <summary>All animals of the table with somebody: in trouble, then well.</summary>
    private static void ShowCompanions(Services services)
    {
        var people = services.Resolve<PaxPeopleSystem>();
        var pets = services.Resolve<PetsSystem>();
        var place = 0;
        foreach (var isWell in new[] { false, true })
            foreach (var id in services.Resolve<PaxGameStaticModel>().pets.Keys)
            {
                if (people.CreateController("CLIENT") is not ClientController client || pets.CreatePet(id) is not { } pet) return;
                client.SpawnInWorld();
                client.Navigation!.Teleport(
                    new Vector3(1.5f + place % 12 * 1.6f, 0.03f, 26 + place / 12 * 2), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
                client.AssignPet(pet);
                pet.SpawnInWorld();
                pet.Treatment.IsHealthy = isWell;
                pet.TeleportToTarget(playSameAnimation: false);
                client.UpdateWalkType();
                place++;
            }
        services.Resolve<GameSystem>().Pause();
        services.Resolve<IPaxCameraService>().CenterOnPoint(new Vector3(10, 0, 29), 0.5f, 0.1f);
    }

    /// <summary>Each courier shows what lies on a shelf; its papers fly there, and back to him.</summary>
    public static async Task ThrowPapers(Services services)
    {
        BuildAll(services);
        var loop = services.Resolve<World>().Loop;
        var signs = new DeliveryWorkerDocumentsBubbleViewPool(services.Resolve<ZoneSigns>());
        await loop.Seconds(3); // The couriers are on their way.
        var booths = Zones(services).OfType<DeliveryBoothController>().Where(booth => booth.Employee.AssociatedEmployee is not null);
        foreach (var (booth, shelf) in booths.Zip(Zones(services).OfType<GeneratorZoneController>()))
            loop.Start(() => Throw(booth.Employee.AssociatedEmployee!, shelf));

        async Task Throw(PaxPeopleController courier, GeneratorZoneController shelf)
        {
            var sign = signs.Spawn()!;
            sign.BindView(courier.View!.VisualData!.AlertTransform, shelf.Storage);
            sign.Show();
            shelf.Storage.TryAddElement(shelf.DocumentId, 5);
            while (shelf.View.Exists())
            {
                signs.SendDocumentToZone(sign, shelf.DocumentId, shelf.View.PricePoint.Position);
                await loop.Seconds(1);
                signs.GetDocumentFromZone(sign, shelf.DocumentId, shelf.View.PricePoint.Position);
                await loop.Seconds(1);
            }
        }
    }

    /// <summary>As after some days, without what the first days had to say.</summary>
    private static void BuildMuch(Services services) => services.Resolve<World>().Loop.Start(async () =>
    {
        var world = services.Resolve<World>();
        var screens = services.Resolve<PaxUISystem>();
        var practice = new RunningPractice(world);
        practice.BuildMuch();
        foreach (var room in new[] { "CONSULTATION_01", "RAY_01", "RECEPTION", "SHELF_MEDICINE" }) practice.Furnish(room);
        FillVault(services);
        await world.Loop.Seconds(2);
        while (screens.IsMenuOpen) await screens.HideTopMostMenuAsync();
    });

    private static List<PaxZoneController> Zones(Services services) => services.Resolve<IZonesSystem>().All<PaxZoneController>();

    private static void FillVault(Services services)
    {
        if (services.Resolve<UIZonesAdapter>().GetVaultController() is { } vault) Raise(vault);
        var currencies = services.Resolve<CurrencyService>();
        currencies.MoneyController.AddAmount(currencies.MoneyController.Capacity);
        currencies.TokensController.AddAmount(100);
    }

    /// <summary>Rooms before what stands in them.</summary>
    private static void BuildAll(Services services)
    {
        foreach (var zone in Zones(services).OrderBy(zone => zone.HasParent)) Raise(zone);
    }

    private static void Raise(PaxZoneController zone)
    {
        while (!zone.IsAtMaxLevel)
        {
            if (!zone.Build.IsBuilding) zone.Build.LevelUp();
            zone.Build.FinishBuildingProcess();
        }
    }

    private static void HireAll(Services services)
    {
        var lawyers = services.Resolve<LawyersSystem>();
        foreach (var office in Zones(services).OfType<OfficeRoomController>().Where(office => office is { IsBuilt: true, Lawyer: null }))
            if (lawyers.CreateLawyerForDraft("DRAFT") is { } lawyer && lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true))
                lawyers.AssignLawyerToOffice(lawyer, office);
    }

    /// <summary>Ten sites at once, as many of them with builders as there are teams, and coins in the air.</summary>
    private static void Hurry(Services services)
    {
        var builders = services.Resolve<IBuildersService>();
        foreach (var zone in Zones(services).Where(zone => zone is { HasParent: false, IsForPlayer: true, Build.IsBuilding: false }).Take(10))
        {
            zone.model.level = zone.model.template.maxLevel - 1;
            zone.Build.LevelUp();
            builders.PutToWork(builders.AnyIdle, zone);
        }
        ThrowCoins(services.Resolve<IResourcesEffectsService>());
    }

    /// <summary>Once those before have landed.</summary>
    public static void ThrowCoins(IResourcesEffectsService effects)
    {
        if (!effects.IsResourceEffectActive(eResourceType.MONEY))
            effects.AddCurrencyAnimatedFromUiPoint(eResourceType.MONEY, 1, default);
    }
}

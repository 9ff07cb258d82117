using System.Numerics;
using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.People;

/// <summary>How far a client has come; after a restart he goes on from there.</summary>
public enum eClientProcessStage { UNKNOWN, ENTRY, RECEPTION, OFFICE, SHOPPING, LEAVING }

public sealed class ClientModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    /// <summary>An office has him as its present client.</summary>
    public bool beingProcessed;

    /// <summary>He came for the shop alone, or looks in on his way home.</summary>
    public bool onlyShop, shopBeforeExit;

    /// <summary>What he pays on joining a line is paid once a visit.</summary>
    public bool hasPaidDeposit;

    public eClientProcessStage ProcessStage = eClientProcessStage.ENTRY;

    /// <summary>The guest of the garden whom he takes to an office; none for those who come from the street.</summary>
    public int? ShelterPetID;

    /// <summary>The emergency that counts on him. He isn't saved with it: afterwards he is a client like any other.</summary>
    public int? EmergencyId;
}

/// <summary>A client, as he is saved.</summary>
public sealed class ClientPersistentModel : PaxPeoplePersistentModel
{
    public bool beingProcessed;
    public int processStage;
    public PetPersistentModel? petPersistentModel;
    public ClientShoppingCartPersistentModel shoppingCart = new();
    public bool onlyShop;
    public bool shopBeforeExit;
    public bool hasPaidDeposit;
}

public sealed class ClientShoppingCartPersistentModel
{
    public List<string> visitedProducts = [];
    public Dictionary<string, int> productsInCart = [];
}

/// <summary>Whom all of this is for: he comes with an animal in trouble, waits, is served, and pays.</summary>
public sealed class ClientController : PaxPeopleController, IQueueElement
{
    private const float ForEver = 2147483648;

    [Inject] private readonly PetsSystem _pets = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;
    [Inject] private readonly PaxBonusesService _bonuses = null!;
    [Inject] private readonly SkillService _skills = null!;
    [Inject] private readonly ShelterService _shelter = null!;

    public ClientModel ClientModel => (ClientModel)model;
    public PetsSubController PetManagement { get; private set; } = null!;
    public ShoppingCartSubController ShoppingCart { get; private set; } = null!;

    /// <summary>
    /// In an office's line for emergencies he stands himself, and never loses patience. In all others his
    /// <see cref="PaxPeopleController.Queue"/> does.
    /// </summary>
    public bool HasCustomTimeOut { get; set; }
    public float GetCustomTimeOut() => ForEver;
    public void OnAssignQueuePosition(Vector3 worldPosition) => Navigation?.MoveTo(worldPosition);
    public void OnFinishQueue() => SendEvent(PeopleEvents.QUEUE_FINISH);
    public void OnCloseQueue() => SendEvent(PeopleEvents.QUEUE_CLOSE);
    public void OnQueueWaitTimeOut() => SendEvent(PeopleEvents.QUEUE_TIMEOUT);

    public void AssignPet(PetController pet) => PetManagement.AssignPet(pet);

    /// <summary>He walks with full arms while he carries his animal.</summary>
    public void UpdateWalkType() =>
        View?.Animator?.Set(PeopleClips.WalkType, PetManagement.Pet is { HasToBeCarried: true } pet && pet.Target == this);

    /// <summary>So many times as fast as usual, until he is gone.</summary>
    public void UpdateSpeed(float multiplier)
    {
        if (View is { } view) view.Speed = view.MovementSpeed * multiplier;
        else World.Log.Error($"View not set, can't update speed in client: {model.id}");
    }

    public void OnOfficeEnter() => ClientModel.beingProcessed = true;

    /// <summary>The office is done with him.</summary>
    public void OnOfficeLeave()
    {
        ClientModel.beingProcessed = false;
        AssociatedZone.FreeZone();
        SendEvent(PeopleEvents.CLIENT_PROCESSED);
        PetManagement.ForceFreeZone();
        UpdateWalkType();
    }

    /// <summary>Gives up all that he holds: his place, his turn, the office that was busy with him.</summary>
    public void GiveBackAll()
    {
        ShoppingCart.Clear();
        LeaveQueue();
        Slot.FreeCurrentSlot();
        if (AssociatedZone.AssociatedZone is OfficeRoomController office)
        {
            if (office.EmergencyQueue.IsEnqueued(this)) office.EmergencyQueue.ForceExit(this);
            if (office.Client == this) office.Lawyer?.SendEvent(PeopleEvents.ERROR);
        }
        ClientModel.beingProcessed = false;
        AssociatedZone.FreeZone();
    }

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        PetManagement = new PetsSubController(this, _pets);
        ShoppingCart = new ShoppingCartSubController(_globals, _bonuses, _skills);
    }

    /// <summary>However he goes, nobody waits for him, and his animal goes along.</summary>
    protected override void DisposeInternal()
    {
        GiveBackAll();
        PetManagement.DestroyPet();
        if (ClientModel.ShelterPetID is { } guest) _shelter.OnCarerGone(guest);
        base.DisposeInternal();
    }

    protected override void TickInternal(float deltaTime) => PetManagement.Tick();

    protected override void SpawnInWorldInternal()
    {
        base.SpawnInWorldInternal();
        UpdateWalkType();
    }

    protected override PaxPeoplePersistentModel GeneratePersistentDataInternal() => new ClientPersistentModel
    {
        beingProcessed = ClientModel.beingProcessed, processStage = (int)ClientModel.ProcessStage,
        onlyShop = ClientModel.onlyShop, shopBeforeExit = ClientModel.shopBeforeExit, hasPaidDeposit = ClientModel.hasPaidDeposit,
        petPersistentModel = PetManagement.Pet?.GeneratePersistentData() as PetPersistentModel,
        shoppingCart = ShoppingCart.Save(),
    };

    protected override void LoadPersistentDataInternal(PaxPeoplePersistentModel record)
    {
        if (record is not ClientPersistentModel saved) return;
        ClientModel.onlyShop = saved.onlyShop;
        ClientModel.shopBeforeExit = saved.shopBeforeExit;
        ClientModel.beingProcessed = saved.beingProcessed;
        ClientModel.hasPaidDeposit = saved.hasPaidDeposit;
        ClientModel.ProcessStage = (eClientProcessStage)saved.processStage;
        ShoppingCart.Load(saved.shoppingCart);
    }
}

/// <summary>What somebody takes from the stands of the shop.</summary>
public sealed class ShoppingCartSubController(IGlobalsSystem globals, PaxBonusesService bonuses, SkillService skills)
{
    private readonly Dictionary<string, int> _productsInCart = [];
    private readonly HashSet<string> _visitedProducts = [];

    public void AddProduct(string productId, int amount)
    {
        _productsInCart[productId] = _productsInCart.GetValueOrDefault(productId) + amount;
        SetAsVisited(productId);
    }

    public void SetAsVisited(string productId) => _visitedProducts.Add(productId);
    public bool HasVisitedShelf(string productId) => _visitedProducts.Contains(productId);
    public bool HasBoughtProduct(string productId) => _productsInCart.GetValueOrDefault(productId) > 0;
    public bool HasBoughtAnything() => _productsInCart.Values.Any(amount => amount > 0);

    public void Clear()
    {
        _productsInCart.Clear();
        _visitedProducts.Clear();
    }

    public double GetTotal()
    {
        var total = 0.0;
        foreach (var (product, amount) in _productsInCart)
            total += (double)(globals.GetInt(string.Format(SHOP_BASE_PRICE_FORMAT, product)) * amount)
                * bonuses.GetShoppingCartProductPriceMultiplier(product) * skills.GetFactor(eSkillType.GOLDEN_POOP);
        return total;
    }

    public ClientShoppingCartPersistentModel Save() =>
        new() { visitedProducts = [.. _visitedProducts], productsInCart = new(_productsInCart) };

    public void Load(ClientShoppingCartPersistentModel record)
    {
        Clear();
        _visitedProducts.UnionWith(record.visitedProducts);
        foreach (var (product, amount) in record.productsInCart) _productsInCart[product] = amount;
    }
}

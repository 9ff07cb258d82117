using System.Diagnostics.CodeAnalysis;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

public enum eLawyerHappinessState { UNKNOWN, NEUTRAL, ANGRY, HAPPY }

/// <summary>A lawyer, as she is saved.</summary>
public sealed class LawyerPersistentModel : PaxPeoplePersistentModel
{
    public float baseSalary;
    public TimedJobSaveModel? job;
    public List<AttributePersistentModel> attributes = [];
    public string exchangeId = "";
    public string season = "";
    public string? uniqueId;
    public bool greedy;
    public int state;
}

public sealed class LawyerModel(int id, PaxPeopleStaticModel template) : PaxPeopleModel(id, template)
{
    private readonly List<AttributeModel> _attributes = [];

    /// <summary>What all gifts add up to, by what they raise: running work asks for it in every frame.</summary>
    private readonly Dictionary<string, float> _effects = [];

    /// <summary>For a game hour. Whoever is not hired yet asks for it.</summary>
    public float baseSalary = 10;

    /// <summary>How the server knows a lawyer who was drawn; empty for others. She leaves rosettes behind when she is sent away.</summary>
    public string exchangeId = "";
    public string season = "";
    public string UniqueId = "";
    public bool hired, greedy;

    /// <summary>She was hired since the game began. Until the next start nothing changes her mood.</summary>
    public bool hiredThisSession;

    public eRarity rarity { get; private set; } = eRarity.COMMON;
    public eLawyerHappinessState PreviousState { get; private set; } = eLawyerHappinessState.NEUTRAL;
    public eLawyerHappinessState CurrentState { get; private set; } = eLawyerHappinessState.NEUTRAL;
    public bool FromGacha => exchangeId != "";
    public IReadOnlyList<AttributeModel> Attributes => _attributes;
    public IEnumerable<AttributeModel> NormalAttributes => _attributes.Where(gift => gift.StaticModel.rarity != eRarity.TRAINING);
    public int NormalAttributeCount => NormalAttributes.Count();
    public int TrainedAttributesCount => _attributes.Count - NormalAttributeCount;

    public float GetAttributeBonus(string affectedStat) => _effects.GetValueOrDefault(affectedStat);

    public void SetState(eLawyerHappinessState state)
    {
        PreviousState = CurrentState;
        CurrentState = state;
    }

    public void AssignAttributes(IEnumerable<AttributeModel> attributes)
    {
        _attributes.Clear();
        _attributes.AddRange(attributes);
        Refresh();
    }

    public void AddAttribute(AttributeModel attribute)
    {
        _attributes.Add(attribute);
        Refresh();
    }

    public bool TryRemoveAttribute(AttributeModel attribute)
    {
        if (!_attributes.Remove(attribute)) return false;
        Refresh();
        return true;
    }

    private void Refresh()
    {
        rarity = NormalAttributes.Select(gift => gift.StaticModel.rarity).Append(eRarity.COMMON).Max();
        _effects.Clear();
        foreach (var gift in _attributes)
            _effects[gift.StaticModel.statToImprove] = GetAttributeBonus(gift.StaticModel.statToImprove) + gift.Value;
    }
}

/// <summary>Whoever has an office has clients; without her nobody is served there.</summary>
public sealed class LawyerController : PaxPeopleController, IHasAttributes
{
    /// <summary>In which one client leaves and the next one comes: no gift makes that shorter.</summary>
    private const float SecondsBetweenCases = 10;

    [Inject] private readonly AttributeGenerator _attributes = null!;
    [Inject] private readonly PaxBonusesService _bonuses = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;
    [Inject] private readonly ITimeProvider _time = null!;

    public LawyerModel LawyerModel => (LawyerModel)model;
    public OfficeRoomController? Office => AssociatedZone.AssociatedZone as OfficeRoomController;

    /// <summary>What the practice pays an hour, in whole coins; halves go to the even number.</summary>
    public float GetSalary() => GetPaidSalary(LawyerModel.baseSalary);

    /// <summary>What an offer would cost the practice an hour, if she says yes.</summary>
    public float GetPaidSalary(float offer) => MathF.Round(offer * _bonuses.GetOfficeLawyerLessSalaryMultiplier());
    public float GetAttributeBonus(string affectedStat) => LawyerModel.GetAttributeBonus(affectedStat);

    /// <summary>How much more such an office earns with her than with somebody without gifts.</summary>
    public float GetWorthIn(OfficeRoomController office)
    {
        var fee = 1 + GetGifts("PROFITS_", office) / (1 + _bonuses.GetProfitsGlobalBonus());
        var work = office.GetProcedureDuration(includeInstantJobChance: false) / (1 + _bonuses.GetWorkSpeedBonus(office.Id));
        var herWork = work * (1 - Math.Clamp(GetGifts("INSTANT_CHANCE_", office), 0, 1)) / (1 + GetGifts("WORK_SPEED_", office));
        var tips = 1 + GetAttributeBonus("TIP") / (1 + _bonuses.GetTips(office.ProcedureType));
        return fee * tips * (SecondsBetweenCases + work) / (SecondsBetweenCases + herWork) - 1;
    }

    private float GetGifts(string stat, OfficeRoomController office) => _bonuses.GetAttributeBonuses(this, stat, office.ProcedureType);

    public void PlaceAtDesk(OfficeRoomController office)
    {
        if (office.Slots.FindSlots(slot => slot.Type == (int)eSlotType.TalkDoctor).FirstOrDefault()?.view is { } desk)
            Navigation?.Teleport(desk.Position, desk.Rotation);
    }

    public bool CanUpgradeAttribute() => LawyerModel.TrainedAttributesCount < _bonuses.GetMaxTrainableAttributes();

    /// <summary>She has room for only so many, learned ones apart.</summary>
    public bool TryAddAttribute(AttributeModel attribute)
    {
        var hasRoom = attribute.StaticModel.rarity == eRarity.TRAINING
            ? CanUpgradeAttribute() : LawyerModel.NormalAttributeCount < _globals.GetInt(BASE_MAX_ATTRIBUTES);
        if (hasRoom) LawyerModel.AddAttribute(attribute);
        return hasRoom;
    }

    /// <summary>What she has learned at the evening school stays with her.</summary>
    public bool TryRemoveRandomAttribute([NotNullWhen(true)] out AttributeModel? removed)
    {
        AttributeModel[] gifts = [.. LawyerModel.NormalAttributes];
        removed = gifts.Length > 0 ? World.Random.Pick(gifts) : null;
        return removed is not null && LawyerModel.TryRemoveAttribute(removed);
    }

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        if (LawyerModel.UniqueId == "") LawyerModel.UniqueId = $"{_time.Time}_{model.id}";
    }

    protected override PaxPeoplePersistentModel GeneratePersistentDataInternal() => new LawyerPersistentModel
    {
        baseSalary = LawyerModel.baseSalary, job = ZoneTimedJob?.CurrentJob?.Save(), exchangeId = LawyerModel.exchangeId,
        season = LawyerModel.season, uniqueId = LawyerModel.UniqueId, greedy = LawyerModel.greedy,
        state = (int)LawyerModel.CurrentState,
        attributes = [.. LawyerModel.Attributes.Select(gift => gift.Save())],
    };

    protected override void LoadPersistentDataInternal(PaxPeoplePersistentModel record)
    {
        if (record is not LawyerPersistentModel saved) return;
        LawyerModel.baseSalary = saved.baseSalary;
        LawyerModel.exchangeId = saved.exchangeId;
        LawyerModel.season = saved.season;
        LawyerModel.greedy = saved.greedy;
        LawyerModel.UniqueId = saved.uniqueId ?? LawyerModel.UniqueId;
        LawyerModel.SetState(saved.state == 0 ? eLawyerHappinessState.NEUTRAL : (eLawyerHappinessState)saved.state);
        LawyerModel.AssignAttributes(saved.attributes.Select(_attributes.Restore).OfType<AttributeModel>());
    }
}

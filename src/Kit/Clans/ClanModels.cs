using Newtonsoft.Json;

namespace Torvane.Frameworks.Clans.Model;

using Torvane.Core;

public interface IClanMember : IModel
{
    string? nick { get; set; }
    int elo { get; set; }
    int level { get; set; }
}

public delegate IClanMember ClanMemberFactory();

public sealed class ClanMember : IClanMember
{
    [JsonProperty("id")] public string Id { get; set; } = null!;
    public string? nick { get; set; }
    public int elo { get; set; }
    public int level { get; set; }
}

/// <summary>A clan as the server sends it.</summary>
public sealed class ClanDynamicModel
{
    public string id = null!;
    public string? name;
    public string? description;
    public string? leaderId;

    /// <summary>The members by their id. Each list from the server replaces this one, so members who have left disappear.</summary>
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)]
    public Dictionary<string, IClanMember> members = [];

    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)]
    public Dictionary<string, string> visuals = [];

    public int score;
    public int maxMembers;
    public string? countryCode;
    public int membersCount;
}

/// <summary>Provides the records of all clans that the server has sent. Implemented by the player's data in games with clans.</summary>
public interface IClansContainer
{
    IReadOnlyCollection<string> Clans { get; }

    /// <summary>Returns the record of a clan, or null if there is none. The server's answers change this object instead of replacing it.</summary>
    ClanDynamicModel? GetClan(string id);
}

public interface IClan : IModel
{
    ClanDynamicModel Data { get; }
    string? Name { get; }
    string? Description { get; set; }
    IClanMember? Leader { get; }
    string? LeaderId { get; }
    int Score { get; }
    int MaxMembers { get; }
    string? CountryCode { get; }
    int MembersCount { get; set; }
    IReadOnlyCollection<IClanMember> Members { get; }
    IReadOnlyCollection<string> VisualElements { get; }
    string? GetVisualValue(string element);
    void AssociateWith(ClanDynamicModel record);
}

public delegate IClan ClanFactory();

public sealed class Clan : IClan
{
    public ClanDynamicModel Data { get; private set; } = new();

    public string Id { get => Data.id; set => Data.id = value; }
    public string? Name => Data.name;
    public string? Description { get => Data.description; set => Data.description = value; }
    public IClanMember? Leader => Members.FirstOrDefault(member => member.Id == LeaderId);
    public string? LeaderId => Data.leaderId;
    public int Score => Data.score;
    public int MaxMembers => Data.maxMembers;
    public string? CountryCode => Data.countryCode;
    public int MembersCount { get => Data.membersCount; set => Data.membersCount = value; }
    public IReadOnlyCollection<IClanMember> Members => Data.members.Values;
    public IReadOnlyCollection<string> VisualElements => Data.visuals.Keys;
    public string? GetVisualValue(string element) => Data.visuals.GetValueOrDefault(element);
    public void AssociateWith(ClanDynamicModel record) => Data = record;
}

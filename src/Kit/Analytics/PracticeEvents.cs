namespace Torvane.Pax.Game;

// Analytics events for a game with pets and rooms. This game doesn't send them.

public sealed record PetAdoptedEvent(Enum petType, int labels) : PaxEvent($"{labels}", ["PetAdopted", $"{petType}".ToLowerInvariant()]);
public sealed record PetSavedEvent(Enum petType) : PaxEvent($"{petType}".ToLowerInvariant(), ["PetSaved"]);
public sealed record ZoneLevelEvent(string buildingRank, string productId, int rank, float hours)
    : PaxEvent(Rank(rank), ["ZoneLevel", buildingRank, productId], hours);

namespace Pax.Tests.Game;

public sealed class SlotTests : IDisposable
{
    private readonly TestZones _city = new();
    private readonly TestZones.ZoneView _view;

    public SlotTests() => _view = _city.AddView("CONSULTATION_01", level: 1);

    public void Dispose() => _city.Dispose();

    private ZoneSlotsSubController Slots => _city["CONSULTATION_01"].Slots;

    /// <summary>Gives the office one slot for each value, which is the index of the slot on which it depends, or −1 for none.</summary>
    private void Furnish(params int[] dependencies)
    {
        _view.Slots = [.. dependencies.Select(_ => new TestZones.SlotView())];
        for (var i = 0; i < dependencies.Length; i++)
            if (dependencies[i] >= 0) _view.Slots[i].DependsOn = _view.Slots[dependencies[i]];
        if (_city.Zones.Find("CONSULTATION_01") is { } office) office.RefreshZoneLogic();
        else _city.LoadScene();
    }

    private void Seat(params int[] slots)
    {
        foreach (var slot in slots)
        {
            Slots.FindSlot(slot)!.Associate(100 + slot);
            Slots.FindSlot(slot)!.OnPersonReachesSlot();
        }
    }

    [Theory]
    [InlineData(new[] { -1 }, new int[0], false)]
    [InlineData(new[] { -1 }, new[] { 0 }, true)]
    [InlineData(new[] { 1, 0 }, new[] { 0 }, false)] // A desk and its chair depend on each other.
    [InlineData(new[] { 1, 0 }, new[] { 0, 1 }, true)]
    [InlineData(new[] { 1, 2, -1 }, new[] { 0, 1 }, false)]
    [InlineData(new[] { 1, 2, -1 }, new[] { 0, 1, 2 }, true)]
    [InlineData(new[] { 1, 2, 0 }, new[] { 0, 1, 2 }, false)] // Three slots depend on each other in a circle.
    [InlineData(new[] { 1, 2, 3, 1 }, new[] { 0, 1, 2, 3 }, false)]
    public void Work_at_a_slot_can_begin_only_when_people_are_at_all_slots_on_which_it_depends(int[] dependencies, int[] taken, bool canStart)
    {
        Furnish(dependencies);
        Seat(taken);
        Assert.Equal(canStart, Slots.FindSlot(0)!.CanStartUsing);
    }

    [Theory]
    [InlineData(ePetType.ANY, ePetBreed.ANY, ePetSize.ANY, true)]
    [InlineData(ePetType.DOG, ePetBreed.PUG, ePetSize.SMALL, true)]
    [InlineData(ePetType.CAT, ePetBreed.ANY, ePetSize.ANY, false)]
    [InlineData(ePetType.DOG, ePetBreed.BEAGLE, ePetSize.ANY, false)]
    [InlineData(ePetType.ANY, ePetBreed.ANY, ePetSize.BIG, false)]
    public void A_slot_takes_a_small_pug_if_its_type_and_breed_and_size_allow_that(ePetType type, ePetBreed breed, ePetSize size, bool isHis) =>
        Assert.Equal(isHis, new PetSlotView { type = type, breed = breed, size = size }
            .IsAssignable(ePetType.DOG, ePetBreed.PUG, ePetSize.SMALL));

    [Fact]
    public void A_slot_is_reserved_for_a_person_then_reached_and_then_freed()
    {
        Furnish(1, -1);
        var desk = Slots.FindSlot(0)!;
        desk.Associate(7);
        Assert.Equal((false, false), (desk.IsFree, desk.IsPersonInSlotDependency));
        Seat(1);
        Assert.True(desk.IsPersonInSlotDependency);

        desk.OnPersonReachesSlot();
        desk.Free();
        Assert.Equal((true, false), (desk.IsFree, desk.model.isPersonInSlot));
        Assert.Equal("slot 0 given to 7, slot 1 given to 101, slot 0 free", _city.Told());
    }

    [Fact]
    public void Slots_change_with_the_level_of_their_zone_and_people_keep_the_slot_with_the_same_index()
    {
        Furnish(1, 0, -1);
        Seat(0, 1);
        Furnish(-1, -1);

        Assert.Equal([0, 1], Slots.FindSlots(_ => true).Select(slot => slot.model.id));
        Assert.Equal([_view.Slots[0], _view.Slots[1]], Slots.Slots.Select(slot => slot.view));
        Assert.Equal((100, true), (Slots.FindSlot(0)!.PersonId, Slots.FindSlot(0)!.CanStartUsing));
        Assert.Null(Slots.FindSlot(2));
        Assert.Null(Slots.FindSlot(-1));
    }

    [Fact]
    public void GetRandomSlot_chooses_among_all_slots_that_match_the_filter()
    {
        Furnish(-1, -1, -1);
        Seat(1);
        var drawn = Enumerable.Range(0, 50).Select(_ => Slots.GetRandomSlot(slot => slot.IsFree)!.model.id).ToHashSet();
        Assert.Equal([0, 2], drawn.Order());
        Assert.Null(Slots.GetRandomSlot(slot => slot.PersonId == 5));
    }
}

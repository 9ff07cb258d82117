using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Game;

public sealed class DisplayerTests : SceneTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_pet_in_a_menu_turns_as_the_player_drags_it_and_another_pet_is_shown_from_the_usual_angle(int pixelsPerUnit)
    {
        World.Screen.Width = 540 * pixelsPerUnit;
        World.Screen.Height = 960 * pixelsPerUnit;
        Scene.Add<Canvas>();
        var pet = Scene.AddChild("Pet").Add<Area>().Object.Add<AnimalDisplayerView>();
        pet.Object.Area!.SizeDelta = new Vector2(400);
        var picture = pet.Object.Get<FigurePicture>()!;
        pet.SetAnimal("BEAGLE_01");
        var dog = picture.Body;

        var middle = World.Screen.Size / 2;
        World.Input.Move(middle);
        World.Step(0.02f);
        World.Input.Press();
        for (var step = 0; step <= 5; step++)
        {
            World.Input.Move(middle + new Vector2(step * 20 * pixelsPerUnit, 0));
            World.Step(0.02f);
        }
        World.Input.Release();
        Assert.InRange(picture.Turn, 5, 65);

        pet.SetAnimal("PUG_01");
        Assert.Equal(-35, picture.Turn);
        Assert.NotSame(dog, picture.Body);
    }
}

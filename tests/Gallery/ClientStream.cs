using Pax.Engine;

namespace Pax.Gallery;

/// <summary>More clients than can be served, with cases of all kinds.</summary>
internal static class ClientStream
{
    private const float SecondsBetween = 5;

    private static readonly (string Case, string Paper)[] s_cases =
        [("CONSULTATION", "MEDICINES"), ("RAY", "BANDAGES"), ("SURGERY", "TOOLS")];

    public static async Task Send(Services services)
    {
        for (var number = 0; ; number++)
        {
            var (kind, paper) = s_cases[number % s_cases.Length];
            if (services.Resolve<ClientsSystem>().CreateClient()?.PetManagement.Pet is { } pet)
                pet.PetModel.Treatment = new TreatmentModel(
                    services.Resolve<PaxGameStaticModel>().GetTreatmentModel(kind)!, new() { [paper] = number % 5 % 3 });
            await services.Resolve<World>().Loop.Seconds(SecondsBetween);
        }
    }
}

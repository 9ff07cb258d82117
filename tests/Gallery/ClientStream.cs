using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Sends more clients into a practice than it can serve, with cases of all kinds.</summary>
internal static class ClientStream
{
    private const float SecondsBetweenClients = 5;

    /// <summary>Each kind of case, with the kind of document that it needs.</summary>
    private static readonly (string Case, string Document)[] s_cases =
        [("CONSULTATION", "MEDICINES"), ("RAY", "BANDAGES"), ("SURGERY", "TOOLS")];

    /// <summary>Creates a client every five seconds, for as long as the game runs. Their cases need 0 to 2 documents.</summary>
    public static async Task Send(Services services)
    {
        for (var number = 0; ; number++)
        {
            var (kind, document) = s_cases[number % s_cases.Length];
            if (services.Resolve<ClientsSystem>().CreateClient()?.PetManagement.Pet is { } pet)
                pet.PetModel.Treatment = new TreatmentModel(
                    services.Resolve<PaxGameStaticModel>().GetTreatmentModel(kind)!, new() { [document] = number % 5 % 3 });
            await services.Resolve<World>().Loop.Seconds(SecondsBetweenClients);
        }
    }
}

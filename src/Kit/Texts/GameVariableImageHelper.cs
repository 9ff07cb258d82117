using System.Security.Cryptography;
using System.Text;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>
/// Brings the picture of a variable from storage and keeps it for the next time. The server's text never becomes a path here:
/// the file is named by its hash, in a folder of its own.
/// </summary>
public sealed class GameVariableImageHelper(World world, HttpClient http, string storageAddress)
{
    public async AsyncTask Download(GameVariableModel model)
    {
        if (world.Files.Exists(FileOf(model))) model.SetFinalImage(FileOf(model));
        else await DownloadImage(model);
    }

    public async AsyncTask DownloadImage(GameVariableModel model)
    {
        try
        {
            var picture = await http.GetByteArrayAsync(storageAddress + model.Value);
            if (await world.Files.Write(FileOf(model), picture)) model.SetFinalImage(FileOf(model));
        }
        catch (Exception exception) when (exception is HttpRequestException or TaskCanceledException)
        {
            world.Log.Error($"Unable to download image {exception.Message}");
        }
    }

    private static string FileOf(GameVariableModel model) =>
        $"variables/{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(model.Value ?? "")))}.png";
}

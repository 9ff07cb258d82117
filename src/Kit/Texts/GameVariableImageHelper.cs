using System.Security.Cryptography;
using System.Text;
using Pax.Engine;
using SkiaSharp;

namespace Torvane.Core;

/// <summary>
/// Brings the picture of a variable from storage, adds it to those of the game and keeps it for the next time. The server's text
/// never becomes a path here: picture and file are named by its hash, in a folder of their own.
/// </summary>
public sealed class GameVariableImageHelper(World world, HttpClient http, string storageAddress)
{
    /// <summary>In pixels, for width and height: a small file can hold a picture that fills the memory.</summary>
    private const int LongestSide = 4096;

    /// <summary>Shows the picture that was kept from an earlier download. If there is none, or the file is no picture, downloads it.</summary>
    public async AsyncTask Download(GameVariableModel model)
    {
        if (world.Files.Read(NameOf(model)) is { } kept && IsPicture(kept)) Show(model, kept);
        else await DownloadImage(model);
    }

    /// <summary>Whether the file begins as a picture does, with no side longer than <see cref="LongestSide"/>. Decodes no pixels.</summary>
    private static bool IsPicture(byte[] file)
    {
        var size = SKBitmap.DecodeBounds(file);
        return Math.Max(size.Width, size.Height) is > 0 and <= LongestSide;
    }

    public async AsyncTask DownloadImage(GameVariableModel model)
    {
        try
        {
            var answer = await http.GetByteArrayAsync(storageAddress + model.Value);
            if (await world.Loop.Beside(() => ToPng(answer)) is not { } picture)
            {
                world.Log.Error($"{model.Value} is no picture, or one with a side of more than {LongestSide} pixels");
                return;
            }
            Show(model, picture);
            await world.Files.Write(NameOf(model), picture);
        }
        catch (Exception exception) when (exception is HttpRequestException or TaskCanceledException)
        {
            world.Log.Error($"Unable to download image {exception.Message}");
        }
    }

    private static byte[]? ToPng(byte[] picture)
    {
        using var pixels = IsPicture(picture) ? SKBitmap.Decode(picture) : null;
        return pixels?.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    private void Show(GameVariableModel model, byte[] picture)
    {
        world.Pictures.Add(NameOf(model), $"""
            <svg xmlns="http://www.w3.org/2000/svg"><image href="data:image/png;base64,{Convert.ToBase64String(picture)}"/></svg>
            """);
        model.SetFinalImage(NameOf(model));
    }

    private static string NameOf(GameVariableModel model) =>
        $"variables/{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(model.Value ?? "")))}.png";
}

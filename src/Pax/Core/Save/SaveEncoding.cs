using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Torvane.Core;

/// <summary>How a save lies on the disk: its text, enciphered. One key serves all saves, so it is worked out once.</summary>
public sealed class AESDataEncoder
{
    private const int Iterations = 1000, KeyLength = 32, BlockLength = 16;

    /// <summary>Damage mostly shows as bytes that are no text.</summary>
    private static readonly UTF8Encoding s_text = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    private readonly byte[] _key, _start;
    private readonly eSaveEncodeType _writes;

    public AESDataEncoder(string passPhrase, string salt, eSaveEncodeType writes = eSaveEncodeType.AESEncryption)
    {
        _writes = writes;
        var bytes = Rfc2898DeriveBytes.Pbkdf2(SHA256.HashData(Encoding.UTF8.GetBytes(passPhrase)), Convert.FromHexString(salt),
            Iterations, HashAlgorithmName.SHA1, KeyLength + BlockLength);
        _key = bytes[..KeyLength];
        _start = bytes[KeyLength..];
    }

    public byte[] EncodeData(string text)
    {
        if (_writes == eSaveEncodeType.PLAIN) return s_text.GetBytes(text);
        using var aes = Create();
        return aes.EncryptCbc(s_text.GetBytes(text), _start);
    }

    /// <summary>A save that lies there as plain text is read too, also with the mark that some editors put first.</summary>
    public string DecodeData(byte[] bytes)
    {
        try
        {
            using var aes = Create();
            return s_text.GetString(aes.DecryptCbc(bytes, _start));
        }
        catch (Exception exception) when (exception is CryptographicException or DecoderFallbackException)
        {
            return s_text.GetString(bytes).TrimStart('\uFEFF');
        }
    }

    private Aes Create()
    {
        var aes = Aes.Create();
        aes.Key = _key;
        return aes;
    }
}

/// <summary>How a save travels: packed, and written in letters.</summary>
public static class ZipWrapper
{
    public static string CompressString(string text)
    {
        using var packed = new MemoryStream();
        using (var packing = new DeflateStream(packed, CompressionLevel.SmallestSize))
            packing.Write(Encoding.UTF8.GetBytes(text));
        return Convert.ToBase64String(packed.ToArray());
    }

    /// <summary>What isn't packed comes through as it is.</summary>
    public static string DecompressToString(string text)
    {
        try
        {
            using var unpacking = new DeflateStream(new MemoryStream(Convert.FromBase64String(text)), CompressionMode.Decompress);
            using var reader = new StreamReader(unpacking, Encoding.UTF8);
            return reader.ReadToEnd();
        }
        catch (Exception exception) when (exception is FormatException or InvalidDataException) { return text; }
    }
}

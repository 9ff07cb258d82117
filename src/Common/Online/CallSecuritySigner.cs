using System.Security.Cryptography;
using System.Text;

namespace Torvane.Online;

/// <summary>Signs requests with the key in the settings. Every copy of the game has it, so a signature doesn't prove who sent a request.</summary>
public sealed class CallSecuritySigner(CoreServerSettings settings)
{
    public string Sign(string text) => Md5(text + settings.serverHash);

    /// <summary>Returns the MD5 hash of the text's UTF-8 bytes, as 32 lower-case hexadecimal digits.</summary>
    public static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}

using System.Security.Cryptography;
using System.Text;

namespace Torvane.Online;

/// <summary>Signs requests with the key in the settings, so that the server can tell that they come from the game.</summary>
public sealed class CallSecuritySigner(CoreServerSettings settings)
{
    public string Sign(string text) => Md5(text + settings.serverHash);

    /// <summary>Returns the MD5 hash of the text's UTF-8 bytes, as 32 lower-case hexadecimal digits.</summary>
    public static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}

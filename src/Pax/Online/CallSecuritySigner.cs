using System.Security.Cryptography;
using System.Text;

namespace Torvane.Online;

/// <summary>Proves to the server that a request comes from the game.</summary>
public sealed class CallSecuritySigner(CoreServerSettings settings)
{
    public string Sign(string text) => Md5(text + settings.serverHash);

    /// <summary>32 small hexadecimal letters.</summary>
    public static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}

using System.Net;
using System.Web;

namespace Pax.Tests.Online;

/// <summary>
/// A server whose answers the test chooses, by the path of the request. An answer that begins with "404 " gets that status. With null, the
/// connection fails.
/// </summary>
public sealed class ScriptedServer(Func<string, string?> answer) : HttpMessageHandler
{
    public ScriptedServer(string? always) : this(_ => always) { }

    /// <summary>Path and JSON parameters of each request so far.</summary>
    public List<(string Path, string Data)> Requests { get; } = [];

    /// <summary>Whether the server accepts requests without ever answering.</summary>
    public bool IsSilent { get; set; }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        var path = request.RequestUri!.AbsolutePath.Replace("/index.php/", "");
        var form = request.Content is null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        Requests.Add((path, HttpUtility.ParseQueryString(form)["data"] ?? ""));
        if (IsSilent) await Task.Delay(Timeout.Infinite, cancellation);
        var text = answer(path) ?? throw new HttpRequestException("No connection to the server");
        return text.StartsWith("404 ")
            ? new HttpResponseMessage(HttpStatusCode.NotFound) { Content = new StringContent(text[4..]) }
            : new HttpResponseMessage { Content = new StringContent(text) };
    }
}

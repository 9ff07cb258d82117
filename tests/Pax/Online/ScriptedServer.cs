using System.Net;
using System.Web;

namespace Pax.Tests.Online;

/// <summary>Answers what the test says; "404 …" is a page with that status, and no text means that nobody answers.</summary>
public sealed class ScriptedServer(Func<string, string?> answer) : HttpMessageHandler
{
    public ScriptedServer(string? always) : this(_ => always) { }

    /// <summary>The last part of each address that was asked, and the parameters that came with it.</summary>
    public List<(string Path, string Data)> Requests { get; } = [];

    /// <summary>It takes requests and never comes back to them.</summary>
    public bool IsSilent { get; set; }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        var path = request.RequestUri!.AbsolutePath.Replace("/index.php/", "");
        var form = request.Content is null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        Requests.Add((path, HttpUtility.ParseQueryString(form)["data"] ?? ""));
        if (IsSilent) await Task.Delay(Timeout.Infinite, cancellation);
        var text = answer(path) ?? throw new HttpRequestException("Nobody is there");
        return text.StartsWith("404 ")
            ? new HttpResponseMessage(HttpStatusCode.NotFound) { Content = new StringContent(text[4..]) }
            : new HttpResponseMessage { Content = new StringContent(text) };
    }
}

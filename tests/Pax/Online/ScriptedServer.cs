using System.Net;
using System.Web;

namespace Pax.Tests.Online;

/// <summary>Answers what the test says. No text means that nothing answers; a silent server never comes back.</summary>
public sealed class ScriptedServer(Func<string, string?> answer) : HttpMessageHandler
{
    public ScriptedServer(string? always) : this(_ => always) { }

    /// <summary>The last part of each address that was asked, and the parameters that came with it.</summary>
    public List<(string Path, string Data)> Requests { get; } = [];
    public bool IsSilent { get; set; }
    public HttpStatusCode Status { get; set; } = HttpStatusCode.OK;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        var path = request.RequestUri!.AbsolutePath.Replace("/index.php/", "");
        var form = request.Content is null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        Requests.Add((path, HttpUtility.ParseQueryString(form)["data"] ?? ""));
        if (IsSilent) await Task.Delay(Timeout.Infinite, cancellation);
        var text = answer(path) ?? throw new HttpRequestException("Nobody is there");
        return new HttpResponseMessage(Status) { Content = new StringContent(text) };
    }
}

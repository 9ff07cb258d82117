using System.Net;
using System.Net.Sockets;
using Pax.Engine;
using Pax.LocalServer;

namespace Pax.Tests.Online;

/// <summary>The game's server as a real HTTP server on this computer.</summary>
public sealed class LoopbackHost : IDisposable
{
    private readonly World _world = new();
    private readonly HttpListener _listener = new();
    private readonly HttpMessageInvoker _server;

    public LoopbackHost(string key)
    {
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        }
        _server = new HttpMessageInvoker(new GameServer(_world, key));
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    public void Dispose()
    {
        _listener.Close();
        _world.Dispose();
    }

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            var context = await _listener.GetContextAsync();
            var request = new HttpRequestMessage(new HttpMethod(context.Request.HttpMethod), context.Request.Url)
            {
                Content = new StreamContent(context.Request.InputStream),
            };
            using var reply = await _server.SendAsync(request, default);
            context.Response.StatusCode = (int)reply.StatusCode;
            await reply.Content.CopyToAsync(context.Response.OutputStream);
            context.Response.Close();
        }
    }
}

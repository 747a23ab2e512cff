using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Krelo.Server;

/// <summary>The game's HTTP server: time, duels, rankings and backups. It runs inside the game for one player, or as a program of its own for many.</summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>Most open connections. If there are more, idle ones are closed; clients reconnect when they need to.</summary>
    static readonly int maxConnections = Math.Clamp(FileLimit() - 500, 100, 4000);
    /// <summary>Estimated memory of an idle connection, in bytes.</summary>
    const int ConnectionSize = 16 << 10;

    readonly WebApplication host;
    readonly Store store;

    GameServer(WebApplication host, Store store, Secrets secrets)
    {
        this.host = host;
        this.store = store;
        Secrets = secrets;
    }

    /// <summary>The address on which the server listens, with its port.</summary>
    public string Address { get; private set; } = "";
    /// <summary>Addresses at which players reach the server: the current one first, then former ones.</summary>
    public string[] Addresses { get; private set; } = [];
    public Secrets Secrets { get; }

    public static async Task<GameServer> Start(ServerSettings settings)
    {
        var facts = GameData.Load(settings.GameDataPath);            // needed to check what clients report
        var store = new Store(settings.Folder, settings.Log, settings.FreeSpace);
        try
        {
            var secrets = settings.Secrets ?? (settings.Folder == null ? Secrets.Generate() : Secrets.Load(settings.Folder, settings.Log));
            var builder = WebApplication.CreateEmptyBuilder(new());
            builder.WebHost.UseKestrelCore().UseUrls(settings.Address).ConfigureKestrel(kestrel =>
            {
                kestrel.AddServerHeader = false;
                kestrel.Limits.MaxRequestHeadersTotalSize = 16 << 10;
                kestrel.Limits.MaxRequestLineSize = 256;   // refused requests are logged with their paths
                kestrel.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
                var limiter = new ConnectionLimiter((long)ConnectionSize * maxConnections);
                kestrel.ConfigureEndpointDefaults(endpoint => endpoint.Use(async (connection, next) =>
                {
                    using var reservation = limiter.Reserve(ConnectionLimiter.GroupOf((connection.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None),
                        ConnectionSize, connection.Abort);
                    connection.Items[nameof(ReservationOf)] = reservation;
                    await next();
                }));
            });
            builder.Services.Configure<SocketTransportOptions>(options =>
            {
                options.MaxReadBufferSize = options.MaxWriteBufferSize = 16 << 10;  // memory per connection
                options.Backlog = maxConnections;          // clients that don't fit into the backlog retry only after seconds
                options.CreateBoundListenSocket = address =>
                {
                    var listener = SocketTransportOptions.CreateDefaultBoundListenSocket(address);
                    // Accepted connections inherit both sizes. By default the system buffers megabytes for a client that doesn't read.
                    listener.SendBufferSize = listener.ReceiveBufferSize = 16 << 10;
                    return listener;
                };
            });
            builder.Services.Configure<HostOptions>(options => options.ShutdownTimeout = TimeSpan.FromSeconds(1));
            var host = builder.Build();
            var server = new GameServer(host, store, secrets);
            var handler = new RequestHandler(store, secrets, settings, facts);
            host.Run(handler.Handle);
            await host.StartAsync();
            server.Address = host.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
            if (!settings.IsSinglePlayer)
                server.Addresses = handler.SetPublicAddress(settings.PublicAddress is { Length: > 0 } known ? known : PublicAddress.Of(server.Address));
            return server;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    /// <summary>Most open files and connections that the system allows. Unlimited if unknown.</summary>
    static int FileLimit()
    {
        const string Limits = "/proc/self/limits", Name = "Max open files";
        return File.Exists(Limits)
            && File.ReadLines(Limits).FirstOrDefault(line => line.StartsWith(Name)) is { } line
            && int.TryParse(line[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out int most) ? most : int.MaxValue;
    }

    /// <summary>The memory reservation of a request's connection.</summary>
    internal static ConnectionLimiter.Reservation ReservationOf(HttpContext context) =>
        (ConnectionLimiter.Reservation)context.Features.Get<IConnectionItemsFeature>()!.Items[nameof(ReservationOf)]!;

    /// <summary>Completes running requests and closes the database.</summary>
    public async ValueTask DisposeAsync()
    {
        await host.StopAsync();
        await host.DisposeAsync();
        store.Dispose();
    }
}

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

/// <summary>The far end of the game: the time, rivals, rankings, and safe copies. It runs inside the game for one player, or by itself for many.</summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>Connections that stay open. Whoever has said nothing for longest makes room for others, and comes again when he wants something.</summary>
    static readonly int maxConnections = Math.Clamp(FileLimit() - 500, 100, 4000);
    /// <summary>What a connection takes by itself, in bytes. Texts on their way to somebody or from him come to that.</summary>
    const int ConnectionSize = 16 << 10;

    readonly WebApplication host;
    readonly Store store;

    GameServer(WebApplication host, Store store, Secrets secrets) => (this.host, this.store, Secrets) = (host, store, secrets);

    /// <summary>Where it really listens, with its port.</summary>
    public string Address { get; private set; } = "";
    /// <summary>Where players find it, and where they did before.</summary>
    public string[] Addresses { get; private set; } = [];
    public Secrets Secrets { get; }

    public static async Task<GameServer> Start(ServerSettings settings)
    {
        var facts = Facts.Load(settings.Facts);            // without them it would believe whatever it is told
        var store = new Store(settings.Folder, settings.Log, settings.FreeSpace);
        try
        {
            var secrets = settings.Secrets ?? (settings.Folder == null ? Secrets.Generate() : Secrets.Load(settings.Folder, settings.Log));
            var builder = WebApplication.CreateEmptyBuilder(new());
            builder.WebHost.UseKestrelCore().UseUrls(settings.Address).ConfigureKestrel(kestrel =>
            {
                kestrel.AddServerHeader = false;
                kestrel.Limits.MaxRequestHeadersTotalSize = 16 << 10;
                kestrel.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
                var guests = new ConnectionLimiter((long)ConnectionSize * maxConnections);
                kestrel.ConfigureEndpointDefaults(door => door.Use(async (guest, serve) =>
                {
                    using var place = guests.Reserve(ConnectionLimiter.GroupOf((guest.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None), ConnectionSize, guest.Abort);
                    guest.Items[nameof(ReservationOf)] = place;
                    await serve();
                }));
            });
            builder.Services.Configure<SocketTransportOptions>(options =>
            {
                options.MaxReadBufferSize = options.MaxWriteBufferSize = 16 << 10;         // of each connection, while nobody reads it
                options.Backlog = maxConnections;              // who finds no place in front of the door tries again only after seconds
                options.CreateBoundListenSocket = address =>
                {
                    var listener = SocketTransportOptions.CreateDefaultBoundListenSocket(address);
                    // Accepted connections inherit both. By itself the system keeps megabytes for a client that reads nothing.
                    listener.SendBufferSize = listener.ReceiveBufferSize = 16 << 10;
                    return listener;
                };
            });
            builder.Services.Configure<HostOptions>(options => options.ShutdownTimeout = TimeSpan.FromSeconds(1));
            var host = builder.Build();
            var server = new GameServer(host, store, secrets);
            var reception = new RequestHandler(store, secrets, settings, facts);
            host.Run(reception.Handle);
            await host.StartAsync();
            server.Address = host.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
            if (!settings.IsSinglePlayer) server.Addresses = reception.SetPublicAddress(settings.PublicAddress is { Length: > 0 } known ? known : PublicAddress.Of(server.Address));
            return server;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    /// <summary>So many files and connections the system lets this program have. Where it doesn't say, that is no matter.</summary>
    static int FileLimit()
    {
        const string Limits = "/proc/self/limits", Name = "Max open files";
        return File.Exists(Limits)
            && File.ReadLines(Limits).FirstOrDefault(line => line.StartsWith(Name)) is { } line
            && int.TryParse(line[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out int most) ? most : int.MaxValue;
    }

    /// <summary>The place of whoever sends a request among all who are connected.</summary>
    internal static ConnectionLimiter.Reservation ReservationOf(HttpContext context) => (ConnectionLimiter.Reservation)context.Features.Get<IConnectionItemsFeature>()!.Items[nameof(ReservationOf)]!;

    /// <summary>Answers what it was asked already, and closes its data.</summary>
    public async ValueTask DisposeAsync()
    {
        await host.StopAsync();
        await host.DisposeAsync();
        store.Dispose();
    }
}

using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Krelo.Server;

/// <summary>The far end of the game: the time, rivals, rankings, and safe copies. It runs inside the game for one player, or by itself for many.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication host;
    readonly Store store;

    GameServer(WebApplication host, Store store, Secrets secrets) => (this.host, this.store, Secrets) = (host, store, secrets);

    /// <summary>Where it really listens, with its port.</summary>
    public string Address { get; private set; } = "";
    public Secrets Secrets { get; }

    public static async Task<GameServer> Start(ServerSettings settings)
    {
        var store = new Store(settings.Folder, settings.Say);
        try
        {
            var secrets = settings.Secrets ?? (settings.Folder == null ? Secrets.Make() : Secrets.Of(settings.Folder));
            var builder = WebApplication.CreateEmptyBuilder(new());
            builder.WebHost.UseKestrelCore().UseUrls(settings.Address).ConfigureKestrel(kestrel =>
            {
                kestrel.AddServerHeader = false;
                kestrel.Limits.MaxConcurrentConnections = 10_000;
                kestrel.Limits.MaxRequestHeadersTotalSize = 16 << 10;
                kestrel.Limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
            });
            builder.Services.Configure<SocketTransportOptions>(options => options.MaxReadBufferSize = 16 << 10);       // of each connection, while nobody reads it
            builder.Services.Configure<HostOptions>(options => options.ShutdownTimeout = TimeSpan.FromSeconds(1));
            var host = builder.Build();
            var server = new GameServer(host, store, secrets);
            host.Run(new Reception(store, secrets, settings).Receive);
            await host.StartAsync();
            server.Address = host.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
            return server;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    /// <summary>Answers what it was asked already, and closes its data.</summary>
    public async ValueTask DisposeAsync()
    {
        await host.StopAsync();
        await host.DisposeAsync();
        store.Dispose();
    }
}

using System.Diagnostics;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Opens pages in the system's browser, and nothing else: what is no web address stays closed.</summary>
public sealed class Links
{
    /// <summary>Hands an address to the system; the answer tells whether it took it.</summary>
    public Func<string, bool> Launch { get; set; } = address =>
    {
        try
        {
            using var _ = Process.Start(new ProcessStartInfo(address) { UseShellExecute = true });
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Journal.Warn($"No browser opens {address}: {error.Message}");
            return false;
        }
    };

    public static bool IsPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp) && uri.Host != "" && uri.UserInfo == "";

    public bool Open(string? address)
    {
        if (IsPage(address)) return Launch(new Uri(address!).AbsoluteUri);
        Journal.Warn($"This is no page to open: {address}");
        return false;
    }
}

using System.Diagnostics;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Opens pages in the system's browser, and nothing else: what is no web address stays closed.</summary>
/// <remarks>"server:films" is a page that the game's server hands out, in the player's language.</remarks>
public sealed class Links
{
    const string OfServer = "server:";
    static readonly TimeSpan quick = TimeSpan.FromSeconds(5);

    /// <summary>No browser has taken a page: the player stays here, with its address.</summary>
    public event Action? Copied;

    /// <summary>Hands an address to the system; the answer tells whether it took it.</summary>
    public Func<string, bool> Launch { get; set; } = HandOver;

    static bool HandOver(string address)
    {
        try
        {
            if (Process.Start(new ProcessStartInfo(address) { UseShellExecute = true }) is { } opener) Watch(opener, address, Stage.Current);
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Journal.Warn($"No browser opens {address}: {error.Message}");
            return false;
        }
    }

    /// <summary>Some systems have somebody who opens pages, and no browser for him: he gives up at once.</summary>
    static async void Watch(Process opener, string address, Stage stage)
    {
        var began = Stopwatch.StartNew();
        using (opener)
        {
            await opener.WaitForExitAsync().ConfigureAwait(false);
            if (opener.ExitCode != 0 && began.Elapsed < quick) stage.Post(() => Copy(address));
        }
    }

    /// <summary>Where there is no browser the player gets the address, and may take it to one.</summary>
    static void Copy(string address)
    {
        Stage.Current.Service<Clipboard>().Text = address;
        ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString("no_browser"));
        Stage.Current.Service<Links>().Copied?.Invoke();
    }

    public static bool IsPage(string? address) => address?.StartsWith(OfServer, StringComparison.Ordinal) == true || IsWebPage(address);

    static bool IsWebPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp)
            && uri.Host != ""
            && uri.UserInfo == "";

    /// <summary>What one of the switches named "page_…" leads to, as a browser wants it. Empty for none, and while the server can't be reached.</summary>
    public static string AddressOf(string page) => Full(RemoteConfig.Instance.GetStringValue(page));

    /// <summary>Where the game is, as a player tells it to others. The server in his own game is on his own machine: nobody else would
    /// find a page there.</summary>
    public static string ForFriends =>
        Full(RemoteConfig.Instance.GetStringValue("page_share")) is { Length: > 0 } page
            && (ServerManager.Instance is { IsGuest: true } || !page.StartsWith(Config.Instance.PvpHost, StringComparison.Ordinal))
        ? page : Localize.GetLocalizedString("invite_by_hand");

    static string Full(string address) => !address.StartsWith(OfServer, StringComparison.Ordinal) ? address
        : Config.Instance.PvpHost is { Length: > 0 } host ? $"{host}/pages/{Language.CodeOf(Localize.CurrentLanguage)}/{address[OfServer.Length..]}" : "";

    /// <summary>The player has the page now, or at least its address.</summary>
    public bool Open(string? address)
    {
        if (!IsPage(address))
        {
            Journal.Warn($"This is no page to open: {address}");
            return false;
        }
        if (!IsWebPage(Full(address!)))
        {
            ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString("far_end_is_far"));
            return false;
        }
        var full = new Uri(Full(address!)).AbsoluteUri;
        if (!Launch(full)) Copy(full);
        return true;
    }
}

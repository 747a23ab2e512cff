using System.Diagnostics;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Opens web pages in the system's browser. All other addresses are refused.</summary>
/// <remarks>An address such as "server:films" stands for a page of the game's server, in the player's language.</remarks>
public sealed class Links
{
    const string ServerPrefix = "server:";
    static readonly TimeSpan failureTime = TimeSpan.FromSeconds(5);

    /// <summary>Raised when no browser opened a page and its address was copied to the clipboard instead.</summary>
    public event Action? Copied;

    /// <summary>Opens an address with the system's default application. Returns false if that fails.</summary>
    public Func<string, bool> Launch { get; set; } = OpenWithSystem;

    static bool OpenWithSystem(string address)
    {
        try
        {
            if (Process.Start(new ProcessStartInfo(address) { UseShellExecute = true }) is { } opener)
                CopyIfOpenerFails(opener, address, Stage.Current);
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Journal.Warn($"No browser opens {address}: {error.Message}");
            return false;
        }
    }

    /// <summary>Copies the address if the opener fails quickly: some systems have one, but no browser that it could start.</summary>
    static async void CopyIfOpenerFails(Process opener, string address, Stage stage)
    {
        var began = Stopwatch.StartNew();
        using (opener)
        {
            await opener.WaitForExitAsync().ConfigureAwait(false);
            if (opener.ExitCode != 0 && began.Elapsed < failureTime) stage.Post(() => Copy(address));
        }
    }

    /// <summary>Copies the address to the clipboard and informs the player.</summary>
    static void Copy(string address)
    {
        Stage.Current.Service<Clipboard>().Text = address;
        ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString("no_browser"));
        Stage.Current.Service<Links>().Copied?.Invoke();
    }

    public static bool IsPage(string? address) => address?.StartsWith(ServerPrefix, StringComparison.Ordinal) == true || IsWebPage(address);

    static bool IsWebPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp)
            && uri.Host != ""
            && uri.UserInfo == "";

    /// <summary>Link for inviting friends, or a text if the page is only on the local server of this player, which others can't reach.</summary>
    public static string InvitationLink =>
        ToWebAddress(RemoteConfig.Instance.GetStringValue("page_share")) is { Length: > 0 } page
            && (ServerManager.Instance is { IsRemote: true } || !page.StartsWith(Config.Instance.PvpHost, StringComparison.Ordinal))
        ? page : Localize.GetLocalizedString("invite_by_hand");

    /// <summary>The web address of a page. Empty if it needs the server and none is known.</summary>
    static string ToWebAddress(string address) => !address.StartsWith(ServerPrefix, StringComparison.Ordinal) ? address
        : Config.Instance.PvpHost is { Length: > 0 } host ? $"{host}/pages/{Language.CodeOf(Localize.CurrentLanguage)}/{address[ServerPrefix.Length..]}" : "";

    /// <summary>Opens a page, or copies its address if there is no browser. Returns false if the address is invalid or needs an unknown server.</summary>
    public bool Open(string? address)
    {
        if (!IsPage(address))
        {
            Journal.Warn($"This is no page to open: {address}");
            return false;
        }
        if (!IsWebPage(ToWebAddress(address!)))
        {
            ProfileNeeds.Instance.OpenNotification(Localize.GetLocalizedString("far_end_is_far"));
            return false;
        }
        var full = new Uri(ToWebAddress(address!)).AbsoluteUri;
        if (!Launch(full)) Copy(full);
        return true;
    }
}

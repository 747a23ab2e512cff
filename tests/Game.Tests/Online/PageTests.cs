/*
 * Follows the links of the web pages served to players, and checks how the game opens them. The
 * game's Links service is given a replacement for Launch, which either records the address or
 * reports that no browser is available. RemoteConfig.Init runs before the first page address is
 * read, and the addresses depend on the current language.
 */
using System.Net;
using System.Text.RegularExpressions;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Tests.Online;

/// <summary>Web pages of the server.</summary>
public partial class PageTests : ServerTest
{
    /// <summary>
    /// Only one of the two groups takes part in a match and the other is empty, so joining both
    /// gives the address.
    /// </summary>
    [GeneratedRegex("(?:src|href)=\"([^\"]+)\"|url\\(([^)]+)\\)")] private static partial Regex Link { get; }
    [GeneratedRegex("fill=\"#[^\"]+\"")] private static partial Regex Fill { get; }

    /// <summary>
    /// Collects the addresses the game would open in each language, then visits everything
    /// reachable from them, breadth first.
    /// </summary>
    [Fact]
    public async Task All_links_lead_to_pages_in_every_language()
    {
        var opened = new List<Uri>();
        stage.Service<Links>().Launch = page => { opened.Add(new(page)); return true; };
        RemoteConfig.Instance.Init();
        foreach (var language in Language.All)
        {
            Localize.CurrentLanguage = language.Type;
            foreach (var page in (string[])["page_update", "page_maker", "page_fans", "page_share", "page_group", "page_videos", "page_other_game"])
                Assert.True(stage.Service<Links>().Open(RemoteConfig.Instance.GetStringValue(page)));
            Assert.True(stage.Service<Links>().Open(FBManager.GroupFacebookLink));
        }
        using var browser = new HttpClient();
        var seen = new HashSet<Uri>(opened);
        // The queue starts with the distinct addresses, and the loop ends when no unvisited one is
        // left.
        for (var due = new Queue<Uri>(seen); due.TryDequeue(out var address);)
        {
            using var answer = await browser.GetAsync(address);
            Assert.True(answer.IsSuccessStatusCode, $"{address}: {answer.StatusCode}");
            // Images and other files yield an empty text, which passes the next two checks and
            // contains no links.
            var text = answer.Content.Headers.ContentType!.MediaType is "text/html" or "text/css" ? await answer.Content.ReadAsStringAsync() : "";
            // Two literal braces would be a placeholder that was not filled in.
            Assert.DoesNotContain("{{", text);
            Assert.DoesNotMatch("<(h1|h2|h3|p|dt|dd|figcaption|a)[^>]*></", text);  // missing translation
            // Read from the answer again, because text is empty unless the type is HTML or CSS.
            if (address.AbsolutePath.Contains("/people/"))
                Assert.True(Fill.Matches(await answer.Content.ReadAsStringAsync()).DistinctBy(fill => fill.Value).Count() > 10, $"{address} lacks most of its colours");
            // Relative links are resolved against the page that holds them. An address is queued
            // only when seen.Add accepts it, so pages linking to each other cannot keep the loop
            // going.
            foreach (Match link in Link.Matches(text))
                if (new Uri(address, link.Groups[1].Value + link.Groups[2].Value) is var next && seen.Add(next))
                    due.Enqueue(next);
        }
        // At least 130 addresses, so a crawl that finds hardly any links does not pass.
        Assert.InRange(seen.Count, 15 * 6 + 40, 1000);
    }

    [Theory]
    [InlineData("/pages/en/../../data/server.json")]
    [InlineData("/pages/en/%2e%2e%2fframe")]
    [InlineData("/pages/en/frame")]
    [InlineData("/pages/xx/us")]
    [InlineData("/pages/")]
    public async Task Other_paths_are_not_served(string path)
    {
        using var browser = new HttpClient();
        Assert.Equal(HttpStatusCode.NotFound, (await browser.GetAsync(server.Address + path)).StatusCode);
    }

    [Fact]
    public void Links_are_copied_to_the_clipboard_without_a_browser()
    {
        // A Launch that returns false stands for a missing browser. Open still returns true, since
        // the address reaches the clipboard and a notification tells the player.
        stage.Service<Links>().Launch = _ => false;
        RemoteConfig.Instance.Init();
        Localize.CurrentLanguage = LanguageType.German;
        Assert.True(stage.Service<Links>().Open(RemoteConfig.Instance.GetStringValue("page_fans")));
        Assert.Equal($"{server.Address}/pages/de/us", stage.Service<Clipboard>().Text);
        Assert.True(Ui.PopupManager.Instance.IsNotificationOpening);
    }
}

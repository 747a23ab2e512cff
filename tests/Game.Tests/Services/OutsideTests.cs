/*
 * Tests the points where the game reaches out of its own window: opening web pages, asking for an
 * update and sharing a text. Each test gets a new stage with the core, interface and service parts
 * registered, and the list opened records the pages that would have been launched.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Services;

public class OutsideTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });
    readonly List<string> opened = [];

    public OutsideTests()
    {
        CoreParts.Register(stage);
        UiParts.Register(stage);
        ServiceParts.Register(stage);
        Localize.CurrentLanguage = LanguageType.English;
        RemoteConfig.Instance.Init();
        // Records the page instead of starting a browser, and reports success so that Open can
        // return true.
        stage.Service<Links>().Launch = page => { opened.Add(page); return true; };
        Krelo.Online.Config.Instance.SetHosts("http://127.0.0.1:1");
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// A null page means that Open must return false and launch nothing. In the accepted address
    /// the space is escaped as %20.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/a b", "https://example.org/a%20b")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("/usr/bin/true", null)]
    [InlineData("--help", null)]
    [InlineData("https://example.org@evil.example/", null)]
    [InlineData(null, null)]
    public void Only_web_pages_are_opened(string? address, string? page)
    {
        Assert.Equal(page != null, stage.Service<Links>().Open(address));
        Assert.Equal(page == null ? [] : [page], opened);
    }

    /// <summary>
    /// The local version is 10203. A required version of 10204 opens a prompt that stays, a
    /// recommended 10300 opens one that can be dismissed, and a version equal to the local one
    /// opens none.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false, false)]
    [InlineData(10203, 10203, false, false)]
    [InlineData(10203, 10300, true, false)]
    [InlineData(10204, 0, true, true)]
    [InlineData(10204, 10300, true, true)]
    public void Update_prompt_can_be_dismissed_unless_the_update_is_required(int must, int should, bool told, bool stays)
    {
        stage.Service<Settings>().SetInt(VersionRequired.keyVersionForceUpdateData, must);
        stage.Service<Settings>().SetInt(VersionRequired.keyVersionShouldUpdateData, should);
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        var prompt = VersionRequired.Make(page);
        prompt.SetLocal(10203);
        Assert.Equal(told, prompt.IsOpened);
        if (!told) return;
        prompt.OpenMarket();
        Assert.Single(opened);
        prompt.Later();
        Assert.Equal(stays, prompt.IsOpened);
        if (!stays) return;
        // Only the prompt for a required update gets this far; besides updating, it lets the
        // player quit the game.
        page.GetAllInDescendants<Button>().First(b => b.Text == "Quit").Click();
        Assert.True(stage.IsQuitting);
    }

    [Fact]
    public void Sharing_copies_a_text_to_the_clipboard()
    {
        new SceneObject("share").Add<NativeShare>().ShareText();
        Assert.Contains("Let's play Brushkin Sagas", stage.Service<Clipboard>().Text);
    }
}

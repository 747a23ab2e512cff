/*
 * Runs the gift code page against an HTTP listener on the loopback address that plays the code
 * service, so checks and claims travel as real requests. The constructor starts the listener and
 * its answer loop, points the "gift_code_service" switch at it and adds a ServerManager. Tests set
 * the volatile flags, which steer the answers of the loop, and drive the page through CheckCode
 * and Take. Both of these run frames until no request is pending, so the wallet can be compared
 * right after them.
 */
using System.Net;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Online;
using Krelo.Ui;

namespace Krelo.Tests.Events;

/// <summary>Gift codes with a fake server that remembers used codes and may lose its answers.</summary>
public sealed class GiftCodeTests : EventTest
{
    const int Gold = 500;
    static readonly string[] codes = ["goat", "hen", "feast"];

    HttpListener codeServer = null!;
    readonly ServerPacing pacing = new();
    /// <summary>
    /// Shared between the test thread and the answer loop, hence volatile. isUsed is one flag for
    /// all codes: a claim of "hen" makes "goat" count as used too.
    /// </summary>
    volatile bool isUsed, losesAnswers, refusesRepeats;
    /// <summary>A second code that is used up together with each code.</summary>
    volatile string linkedCode = "";

    public GiftCodeTests()
    {
        int port = Random.Shared.Next(20_000, 60_000);
        for (; ; port++)
            try
            {
                // A new listener for each port, so the prefix of a failed attempt isn't carried
                // along.
                codeServer = new();
                codeServer.Prefixes.Add($"http://127.0.0.1:{port}/");
                codeServer.Start();
                break;
            }
            catch (HttpListenerException) { }              // the port is in use
        _ = Task.Run(Answer);
        switches.Texts["gift_code_service"] = $"http://127.0.0.1:{port}";
        new SceneObject("server").Add<ServerManager>();
    }

    public override void Dispose()
    {
        // Closing makes the waiting GetContextAsync throw, which ends the answer loop.
        codeServer.Close();
        base.Dispose();
    }

    protected override void Tick()
    {
        // RunFor calls Tick, so each simulated frame of a wait passes through here first.
        pacing.SlowDown(stage);
        base.Tick();
    }

    /// <summary>Answers the requests. Accepts a repeated claim, unless <see cref="refusesRepeats"/> is set.</summary>
    async Task Answer()
    {
        while (codeServer.IsListening)
        {
            HttpListenerContext call;
            try { call = await codeServer.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
            bool isClaim = call.Request.Url!.AbsolutePath.EndsWith("claim");
            using var form = new StreamReader(call.Request.InputStream);
            bool isKnown = codes.Contains(System.Web.HttpUtility.ParseQueryString(form.ReadToEnd())["code"], StringComparer.OrdinalIgnoreCase);
            // Unknown codes get 404. After the first claim a check gets 403, while a repeated
            // claim still gets 200 unless refusesRepeats is set.
            call.Response.StatusCode = !isKnown ? 404 : isUsed && (!isClaim || refusesRepeats) ? 403 : 200;
            if (isKnown && isClaim && losesAnswers && !isUsed) call.Response.StatusCode = 504;          // gateway timeout: the claim was processed, but its answer is lost
            // Set only after the status was chosen; otherwise the first claim would already be
            // treated as a repeat.
            isUsed |= isClaim && isKnown;
            call.Response.Close(System.Text.Encoding.UTF8.GetBytes($$"""{ "gold": {{Gold}}, "codeEvent": "{{linkedCode}}" }"""), false);
        }
    }

    void WaitForAnswers()
    {
        // Frames run before the first look at the counter, so that a click has time to start its
        // request.
        do RunFor(0.1f);
        while (stage.Service<Web>().PendingRequests > 0);
        RunFor(0.1f);
        PopupManager.Instance.CloseAllPopups();
    }

    GiftCodePage OpenGiftCodePage()
    {
        Open<ControlUIDailyReward>(TypeWindowInMainMenu.Event).Focus(EventPlace.GiftCode);
        return stage.FindAll<GiftCodePage>().First(page => page.Object.IsShownInScene);
    }

    void CheckCode(GiftCodePage page, string word = "goat")
    {
        page.Code.Text = word;
        page.Check.Click();
        WaitForAnswers();
    }

    void Take(GiftCodePage page)
    {
        page.Claim.Click();
        WaitForAnswers();
    }

    /// <summary>Fields of things contain an id times 10,000, plus the amount.</summary>
    [Theory]
    [InlineData("gold", "Resources 0 10007"), InlineData("soul", "Resources 1 10007"), InlineData("materials_1", "Materials 1 7"),
        InlineData("recipes_1", "Recipes 1 7"), InlineData("accessories_1", "Accessory 1 7"), InlineData("scrolls_1", "Cards 1 7"),
        InlineData("crystals_1", "Crystals 1 7"), InlineData("itemkeys_1", "KeyItem 1 7"), InlineData("fragment_1", "FragmentAccessory 66 7", 660007),
        InlineData("fragmentRandom_1", "FragmentRarityAccessory 1 7")]
    public void Each_field_of_a_gift_code_stands_for_one_kind_of_item(string field, string item, int number = 10007)
    {
        // Gold and soul keep the whole number, 10007, as the amount. In the other fields 10007 is
        // item 1, seven times; 660007 in "fragment_1" is item 66, so the id comes from the number
        // and not from the suffix.
        var gift = GiftCode.Read("goat", $$"""{ "{{field}}": {{number}} }""")!;
        Assert.Equal([item], gift.Coins.Concat(gift.Things).Select(one => $"{one.type} {one.id} {one.value}"));
    }

    [Theory]
    [InlineData("goat", ""), InlineData("hen", "feast")]
    public void Gift_code_is_granted_once_even_from_two_windows(string sameOrOther, string linkedCode)
    {
        // In the second case "goat" and "hen" are both answered with the linked code "feast", so
        // claiming one must also use up the other.
        this.linkedCode = linkedCode;
        long gold = Owned(TypeResourcesValue.Gold);
        var table = OpenGiftCodePage();
        CheckCode(table);
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.GiftCode);
        RunFor(0.4f);
        var other = stage.FindAll<GiftCodePage>().First(page => page != table && page.Object.IsShownInScene);
        // Both windows have checked their code before either claims, so neither check can reveal
        // the use.
        CheckCode(other, sameOrOther);
        Take(other);
        Assert.Equal(gold + Gold, Owned(TypeResourcesValue.Gold));
        // The server answers this repeated claim with 200, so the refusal has to come from the
        // game itself.
        Take(table);
        CheckCode(table, " Goat ");
        Take(table);
        Assert.Equal(gold + Gold, Owned(TypeResourcesValue.Gold));
    }

    [Fact]
    public void Claim_with_a_lost_answer_succeeds_on_the_next_attempt()
    {
        long gold = Owned(TypeResourcesValue.Gold);
        // The first claim gets 504 although it sets isUsed; later checks and claims get 403. The
        // game must still pay once, because its own claim was the one that went missing.
        losesAnswers = refusesRepeats = true;
        var table = OpenGiftCodePage();
        CheckCode(table);
        Take(table);
        Assert.Equal((true, gold), (isUsed, Owned(TypeResourcesValue.Gold)));
        // The first round pays the gold, the second must not pay it again.
        for (int i = 0; i < 2; i++)
        {
            CheckCode(table);
            Take(table);
            Assert.Equal(gold + Gold, Owned(TypeResourcesValue.Gold));
        }
    }

    [Fact]
    public void Code_used_by_another_player_grants_nothing()
    {
        long gold = Owned(TypeResourcesValue.Gold);
        var table = OpenGiftCodePage();
        CheckCode(table);
        // Set between check and claim: the code looked free, but the claim is refused with 403. No
        // lost claim came before it, so nothing may be paid.
        isUsed = refusesRepeats = true;
        Take(table);
        Assert.Equal(gold, Owned(TypeResourcesValue.Gold));
    }
}

/*
 * Builds one dialog with two views: an offer of three gift cards and a claim view with the gift
 * that was paid. Build has to run first, then Init supplies the ranges and draws the amounts, and
 * Open shows the panel and turns the cards in. An ad reports back in two steps: CreditGift books
 * the gift and keeps it in creditedGift, and OnAdEnded either passes it to ClaimData, which swaps
 * the views, or closes the panel. The cards and the payout both read items, so the amount paid is
 * one that was last drawn.
 */
using System.Numerics;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Offers three gifts after a match. Watching an ad pays a random one of them. Their amounts can be drawn again twice.</summary>
public sealed class ControlUIBonus : AnimatorPanel
{
    const int Redraws = 2;
    /// <summary>Smallest amount that is drawn as a heap.</summary>
    const int HeapAmount = 8;
    /// <summary>
    /// Middle is the height on the screen around which Resize centres the dialog. TurnSeconds is
    /// both the length of one card's turn and the lag between two cards.
    /// </summary>
    const float Middle = 352, TurnSeconds = 0.09f, MatchSize = 0.64f;

    /// <summary>
    /// The index ties everything together: card, picture and label i show items[i]. The rows given
    /// to Init must therefore come in this order. The picture name is also the name of the card
    /// widget and a part of the image path.
    /// </summary>
    static readonly (string Picture, int Rarity)[] giftKinds = [("gold", 1), ("soul", 3), ("stamina", 4)];

    readonly Widget[] offers = new Widget[giftKinds.Length];
    readonly Picture[] pictures = new Picture[giftKinds.Length];
    readonly Label[] amounts = new Label[giftKinds.Length];
    Label claimText = null!;
    Picture splash = null!;

    public Window dialogBonus = null!;
    public Group claimGift = null!, showGift = null!;
    [PublicApi] public Label lbGoldFree => amounts[0];
    [PublicApi] public Label lbSoulFree => amounts[1];
    [PublicApi] public Label lbStaminaFree => amounts[2];
    public Label lbClaimFree = null!;
    public Picture iconClaimFree = null!;
    /// <summary>Draws the amounts again. Its text shows how often this is still possible.</summary>
    public Button resetButton = null!;
    public Button watchAdsGroup = null!, claimAdsButton = null!;
    public int resetTimeRemain = Redraws;
    public List<ItemRangeAndRate> itemRangeAndRates = [];
    /// <summary>
    /// The amounts now on the cards. Each redraw replaces the list, and CreditGift picks from it.
    /// </summary>
    public List<ItemRate> items = [];
    /// <summary>The gift that was credited while the ad was still running.</summary>
    Item? creditedGift;
    public Action? backBonus, closeBonus;
    /// <summary>Raised when a gift was credited and is shown.</summary>
    public event Action? Claimed;

    // ---- widgets

    public void Build()
    {
        dialogBonus = Object.Add<Window>(w => w.Dim = 0.5f);
        dialogBonus.Title.Colour = Pigment.Ochre;
        dialogBonus.Title.SetTextKey("reward");
        dialogBonus.CloseButton.Clicked += OnClickClose;
        BuildOffer();
        BuildClaim();
        Resize(680, 400);
    }

    /// <summary>
    /// Centres the frame on x = 640 and snaps its top to a multiple of 8. A height of 400 gives 352
    /// - 200 = 152, which already fits. A height of 344 gives 180, or 22.5 steps, which MathF.Round
    /// takes to the even 22, so the top is 176.
    /// </summary>
    void Resize(float width, float height) => dialogBonus.Frame = new(640 - width / 2, MathF.Round((Middle - height / 2) / 8) * 8, width, height);

    void BuildOffer()
    {
        showGift = dialogBonus.Put<Group>("offer", new(0, 0, 680, 400));
        // Subtracting half the group's size turns a point counted from the top left corner into
        // one counted from the centre.
        var goat = new SceneObject("goat", showGift.Object) { Position = new Vector2(104, 7) - showGift.Size / 2 };
        goat.Add<Figure>(f =>
        {
            f.Name = "five-leg-goat";
            f.Size = 0.5f / MatchSize;
            f.HasAllParts = true;
        });
        showGift.Put<Label>("text", new(60, 46, 560, 54), l => l.Style = new(20, Align: Align.Top, Wrap: true, ShrinkToFit: true)).SetTextKey("gift_text");
        for (int i = 0; i < giftKinds.Length; i++)
        {
            var (picture, rarity) = giftKinds[i];
            // Cards are 136 wide and 168 apart, with the middle one centred on 340. Their left
            // edges are 104, 272 and 440, which leaves 104 free on both sides. The i - 1 centres
            // the row for three cards, so another number of gift kinds needs a new formula.
            var offer = offers[i] = showGift.Put<Picture>(picture, new(340 + (i - 1) * 168 - 68, 112, 136, 136), p =>
            {
                p.Sprite = Paper.Cell(136, rarity);
                p.Fit = PictureFit.Native;
            });
            pictures[i] = offer.Put<Picture>("gift", new(20, 10, 96, 96));
            amounts[i] = offer.Put<Label>("amount", new(4, 96, 128, 34), l => l.Style = MenuText.Tag(26) with { OutlineWidth = 3.6f });
        }
        resetButton = showGift.Put<Button>("again", new(220, 280, 240, 48), b => { b.Colour = Pigment.Indigo; b.Icon = "again"; });
        resetButton.Clicked += OnClickResetGift;
        watchAdsGroup = PutBelow(showGift, 400, "film", "watch", OnClickWatchVideo);
    }

    void BuildClaim()
    {
        // Starts hidden, because both views share the dialog. ClaimData swaps them.
        claimGift = dialogBonus.Put<Group>("claimed", new(0, 0, 520, 344), g => g.Object.Hide());
        splash = claimGift.Put<Picture>("splash", new(260 - 122, 142 - 122, 244, 244), p =>
        {
            p.Sprite = Paper.Splash(62, reach: 122, fingers: 17, Pigment.Gold, seed: 3);
            p.Fit = PictureFit.Native;
            p.Tint = Colour.White.Fade(0.9f);
        });
        iconClaimFree = claimGift.Put<Picture>("gift", new(199, 79, 122, 122));
        lbClaimFree = claimGift.Put<Label>("amount", new(160, 208, 200, 64), l => l.Style = HudText.LargeStyle(46, outlineWidth: 5, "#8a1a1a"));
        claimText = claimGift.Put<Label>("text", new(40, 270, 440, 28), l => l.Style = new(20, Align: Align.Centre, ShrinkToFit: true));
        claimAdsButton = PutBelow(claimGift, 344, icon: null, "thank_you", OnClickClose);
    }

    /// <summary>
    /// Puts a main button across the lower edge of a view: it begins 28 above the edge and is 60
    /// high, so 32 hang below. The text key also serves as the widget's name. The text is set
    /// before FitWidth, and the frame is then set again to centre the fitted width.
    /// </summary>
    static Button PutBelow(Widget view, float height, string? icon, string text, Action clicked)
    {
        var button = view.Put<Button>(text, new(view.Width / 2 - 92, height - 28, 184, 60), b =>
        {
            b.Colour = Pigment.Gold;
            b.Icon = icon;
        });
        button.Text = HudText.Of(text);
        float width = button.FitWidth(184);
        button.Frame = new((view.Width - width) / 2, height - 28, width, 60);
        button.Clicked += clicked;
        return button;
    }

    public override void Open()
    {
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        dialogBonus.FirstFocus = watchAdsGroup;
        OpenPanelOnly();
        // The cards wait until the window has opened, plus a short pause.
        TurnOffers(WindowAnimation.OpenTime + 0.14f);
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        ClosePanelOnly();
    }

    void TurnOffers(float at)
    {
        for (int i = 0; i < offers.Length; i++)
        {
            var card = offers[i].Object;
            // Widens the card from nothing to full width. Card 0 starts at the given time, card 2
            // starts 0.18 s later, and the whole row is done after 0.27 s.
            Tween.Value(card, 0, 1, TurnSeconds, t => card.Scale = new(t, 1)).Delay(at + i * TurnSeconds);
        }
    }

    // ---- offer

    /// <summary>Sets the gifts. Only the first call in a match has an effect.</summary>
    public void Init(List<ItemRangeAndRate> rows)
    {
        // The filled list is the mark that Init has run. An empty list doesn't count, so a later
        // call can still supply rows.
        if (itemRangeAndRates.Count > 0) return;
        itemRangeAndRates = rows;
        RefrestItem();
        ShowRemainingDraws();
        showGift.Object.Show();
        claimGift.Object.Hide();
    }

    void RefrestItem()
    {
        items = [.. itemRangeAndRates.Select(row =>
        {
            var (a, b) = (row.itemRange.valueRange.firstValue, row.itemRange.valueRange.secondValue);
            // The two ends may come in either order. Equal ends give a fixed amount without a
            // random draw.
            int value = a == b ? a : RandNumber.Random(Math.Min(a, b), Math.Max(a, b));
            return new ItemRate(new Item(TypeResources.Resources, row.itemRange.id, value), row.rate);
        })];
        // Stops at the shorter of the two lists. With fewer rows than cards, the remaining cards
        // keep what they show.
        for (int i = 0; i < amounts.Length && i < items.Count; i++)
        {
            int value = items[i].value;
            amounts[i].Text = value.ToString();
            // Amounts from 8 up get the large picture, 2 to 7 the middle one, and 1 or less the
            // small one.
            pictures[i].Name = $"items/currency/{giftKinds[i].Picture}_{(value >= HeapAmount ? "large" : value > 1 ? "middle" : "small")}";
        }
    }

    public void OnClickResetGift()
    {
        // The button is disabled at zero too, but this method is public and can be called without
        // it.
        if (resetTimeRemain < 1) return;
        RefrestItem();
        resetTimeRemain--;
        ShowRemainingDraws();
        TurnOffers(0);
        LogEvent("InGame_Refresh_Reward");
    }

    /// <summary>
    /// Call this after each change of resetTimeRemain. The counter runs 2/2, 1/2, 0/2, and the
    /// button is fitted and centred again because its text changes.
    /// </summary>
    void ShowRemainingDraws()
    {
        resetButton.Text = $"{HudText.Of("draw_again")}  {resetTimeRemain}/{Redraws}";
        float width = resetButton.FitWidth();
        resetButton.Frame = new((showGift.Width - width) / 2, 280, width, 48);
        (resetButton.IsDisabled, resetButton.DisabledReason) = (resetTimeRemain < 1, resetButton.Text);
    }

    // ---- ad

    public void OnClickWatchVideo()
    {
        var films = AdsManager.Instance;
        // Two callbacks are passed: OnAdEnded gets the result, CreditGift books the gift. Without
        // an ad the panel stays open, and a video is requested for a later try.
        if (films.HaveAds()) films.ShowAds(AdsPlacement.ADS_ENDGAME, isSecondNetworkPriority: true, OnAdEnded, CreditGift);
        else
        {
            PopupManager.Instance.OpenNotification(UtilityGame.NotificationDontHaveAds);
            films.RequestVideo();
        }
        LogEvent("InGame_WatchAds");
    }

    void OnAdEnded(AdResult end)
    {
        // Any other result skips ClaimData, so Claimed isn't raised. The next video is requested
        // and closeBonus runs through OnClickClose.
        if (end == AdResult.Finished)
        {
            ClaimData();
            return;
        }
        AdsManager.Instance.RequestVideo();
        OnClickClose();
    }

    /// <summary>Called when the ad has run long enough, even if it is still visible. Credits the gift at once.</summary>
    void CreditGift()
    {
        // The rates are weights for the draw. If it yields nothing, an item with value 0 stands
        // in, so creditedGift is set in any case and ClaimData doesn't credit a second time.
        creditedGift = Weights.Draw(items, item => item.rate, RandNumber.Random01()) ?? new Item(TypeResources.Resources, 0, 0);
        ResourcesUtil.Instance.AddResource(creditedGift, save: true);
    }

    void ClaimData()
    {
        // Covers an ad that finished without CreditGift having been called. If it was called, the
        // gift is already booked and is only shown.
        if (creditedGift == null) CreditGift();
        var gift = creditedGift!;
        // Cleared so that the next claim draws its own gift instead of showing this one again.
        creditedGift = null;
        showGift.Object.Hide();
        claimGift.Object.Show();
        Resize(520, 344);
        dialogBonus.CloseButton.Object.Hide();
        ShowClaimed(gift);
        Claimed?.Invoke();
    }

    void ShowClaimed(Item gift)
    {
        var (picture, word) = (TypeResourcesValue)gift.id switch
        {
            TypeResourcesValue.Stamina => ("Energy copy", "stamina"),
            TypeResourcesValue.Soul => ("Crytal copy", "soul"),
            TypeResourcesValue.Gold => ("Coin Icon copy", "gold"),
            _ => ("", ""),
        };
        // An id without a picture ends here, before text, sound and focus are set. ClaimData still
        // raises Claimed afterwards.
        if (word == "") return;
        iconClaimFree.Sprite = Atlas.Get(picture);
        lbClaimFree.Text = "+" + gift.value;
        claimText.Text = HudText.Of("good_goat", HudText.Of(word));
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.OpenChest);
        iconClaimFree.HopIn(0.1f);
        splash.HopIn();
        // The focus has to move, because the button that had the first focus is in the offer,
        // which is now hidden.
        Stage.Service<WidgetInput>().Focus.Set(claimAdsButton);
    }

    /// <summary>Offers the gift without an ad.</summary>
    [PublicApi] public void RewardItem()
    {
        claimAdsButton.Object.Show();
        watchAdsGroup.Object.Hide();
    }

    /// <summary>
    /// The callback runs after closing, and also when the panel was closed already, since Close
    /// then merely returns.
    /// </summary>
    public void OnClickClose()
    {
        Close();
        closeBonus?.Invoke();
    }

    /// <summary>
    /// Here the callback runs before Close, so it still finds the panel open.
    /// </summary>
    [PublicApi] public void BackBonus()
    {
        backBonus?.Invoke();
        Close();
        LogEvent("InGame_Quit_Ads");
    }

    static void LogEvent(string what) => AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, what);
}

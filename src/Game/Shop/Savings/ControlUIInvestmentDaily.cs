/*
 * Shows running investments as cards and pays their daily soul amounts. SavingsPanel does the
 * work, while its subclasses decide through Chosen which entries of the player's investment list
 * appear. Show keeps the chosen indices in card order, and Claim uses them to get from a card back
 * to its investment.
 */
using Krelo.Data;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Base of the windows that show investments and pay their daily amounts.</summary>
public abstract class SavingsPanel : AnimatorPanel, ILocalized
{
    SavingsDayView view = null!;
    int[] shown = [];

    protected static GameManager Hub => GameManager.Instance;

    /// <summary>Indices of the investments that are shown.</summary>
    protected abstract IEnumerable<int> Chosen { get; }

    protected override void OnCreate()
    {
        view = Object.Add<SavingsDayView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Claimed += Claim;
    }

    public override void OpenPanelOnly()
    {
        Show();
        base.OpenPanelOnly();
    }

    protected void Show()
    {
        shown = [.. Chosen];
        // The null-forgiving access relies on Chosen, which has to leave out investments that have
        // no record or no table row.
        view.Show([.. shown.Select(index => Of(Hub.GetInvestmentPref(index)!))]);
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Show();
    }

    static SavingDay Of(InvestmentPlayerPrefData mine)
    {
        var row = mine.Data!;
        // A card describes the next day to claim. With 3 of 30 days claimed that is day 4, and the
        // bar stands at 4/30. With all 30 claimed it would be day 31, so the title stays at 30 and
        // the bar at 1.
        var day = mine.ClaimedDay + 1;
        return new($"items/shop/investment_{row.Id}", row.Name, row.ClaimTittle(mine.PackageId, Math.Min(day, mine.TotalDay)),
            Math.Min(1, day / (float)mine.TotalDay),
            Math.Max(0, row.GetDayValue(mine.PackageId, day)), Math.Max(0, row.GetOtherValue(mine.PackageId, day)), mine.IsCanClaim, mine.IsComplete);
    }

    void Claim(int card)
    {
        if (!UtilityGame.haveTimeServer)
        {
            PopupManager.Instance.OpenNotification(UtilityGame.DisconnectServer);
            return;
        }
        var mine = Hub.GetInvestmentPref(shown[card]);
        // Read before the claim, because the amount belongs to the day after ClaimedDay. Once a
        // claim has moved ClaimedDay on, the same expression would give the following day's
        // amount.
        int pays = mine?.Data?.GetDayValue(mine.PackageId, mine.ClaimedDay + 1) ?? 0;
        // A refused claim ends here, before anything is paid.
        if (!Hub.ClaimInvestment(shown[card])) return;
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, pays, save: true);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.UpdateSoul);
        Show();
        view.Cards[card].AnimateAmount();
        PopupManager.Instance.OpenNotification(UtilityGame.AmountWithIcon(TypeResourcesValue.Soul, pays));
        this.PostEvent(EventID.UpdateNotiEvent);
    }
}

/// <summary>Shows a new investment, whose first payment can be claimed at once.</summary>
public sealed class ControlUIInvestmentDaily : SavingsPanel
{
    int investmentIndex = -1;

    /// <summary>
    /// The index is -1 until Init sets it. An index without a record or table row gives an empty
    /// window.
    /// </summary>
    protected override IEnumerable<int> Chosen => Hub.GetInvestmentPref(investmentIndex)?.Data == null ? [] : [investmentIndex];

    public void Init(int investmentIndex)
    {
        this.investmentIndex = investmentIndex;
        if (IsOpened) Show();
    }
}

/// <summary>Shows all investments of the player.</summary>
public sealed class ControlUIInvestmentDailyMultiPackage : SavingsPanel
{
    /// <summary>
    /// Indices are taken before filtering, so they stay positions in the full list. If only entries
    /// 0 and 2 have data, the second card leads to investment 2.
    /// </summary>
    protected override IEnumerable<int> Chosen =>
        Hub.dataPlayerCreated.listInvestmentPlayerPrefData.Select((_, i) => i).Where(i => Hub.GetInvestmentPref(i)!.Data != null);
}

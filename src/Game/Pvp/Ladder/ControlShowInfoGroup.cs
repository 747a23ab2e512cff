using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Lists the players of the Ladder group, and shows the selected one.</summary>
public sealed class ControlShowInfoGroup : Component
{
    const int LastLevelOfCharms = 10, MaxPenaltyMarks = 2;

    HashSet<string> beaten = [], bots = [];
    double seasonShare;

    /// <summary>The group that is shown.</summary>
    public AllDataGroupMem? data { get; private set; }
    public int selectedDataIndex { get; private set; }
    public DataUser? Selected => GetDataUserByIndex(selectedDataIndex);

    LadderGroupView View => Get<LadderGroupView>()!;
    static GameManager Hub => GameManager.Instance;

    public DataUser? GetDataUserByIndex(int index) => data?.ldtu.ElementAtOrDefault(index);
    public bool IsDefeated(DataUser member) => beaten.Contains(member.dtl.id);
    /// <summary>Number of rivals who aren't defeated yet.</summary>
    public int RemainingRivals => data?.ldtu.Count(member => !IsDefeated(member)) ?? 0;

    /// <summary>Shows another group, and selects its first member.</summary>
    /// <param name="seasonShare">Elapsed share of the season, from 0 to 1.</param>
    public void FillData(AllDataGroupMem group, double seasonShare = 1)
    {
        data = group;
        beaten = [.. group.ldid];
        bots = [.. group.lbid];
        this.seasonShare = Math.Clamp(seasonShare, 0, 1);
        selectedDataIndex = 0;
        Show();
        View.Members.ScrollTo(0);
    }

    public void SelectedRow(int viewIndex, int dataIndex) => View.Members.Chosen = selectedDataIndex = dataIndex;

    /// <summary>Updates all rows, and that of the player.</summary>
    public void Show()
    {
        if (data is not { } group || Hub.currentDataPlayer is not { } hero) return;
        var mine = group.pdt;
        View.Show([.. group.ldtu.Select(Line)], new(0, hero.Name ?? "", Power(Hub.GetBattlePoint()), $"{mine.wi}", PenaltyMarks(mine))
            { Sign = "onward", Hero = Hub.selectedHeroId, Line = StepAndLevel(mine.rk, hero.Level), IsMine = true });
        View.ShowWins(mine.wi, [.. group.ldtu.Select(member => (member.dt.h, Wins(member)))]);
    }

    /// <summary>Bots have their final number of wins from the start, so it is scaled to the elapsed share of the season.</summary>
    int Wins(DataUser member) => bots.Contains(member.dtl.id) ? (int)(member.dtl.wi * seasonShare) : member.dtl.wi;

    RankEntry Line(DataUser member)
    {
        var hero = member.dt;
        var place = member.dtl;
        var isBeaten = IsDefeated(member);
        return new(0, hero.n, Power(hero.po), $"{Wins(member)}", PenaltyMarks(place))
            { Sign = isBeaten ? "tick" : "crossed-sabres", IsPale = isBeaten, Hero = hero.h, Id = hero.id, Line = StepAndLevel(place.rk, hero.l) };
    }

    static string Power(int points) => UtilityGame.ConvertKMT((long)points);
    static string PenaltyMarks(DataLadder place) => new('X', Math.Clamp(place.wa, 0, MaxPenaltyMarks));
    static string StepAndLevel(int step, int level) => $"{LadderSteps.NameOf(step)}, {Text("level_number", level + 1)}";

    /// <summary>Shows the selected rival with his charms.</summary>
    /// <param name="whyNot">Why he can't be fought now; null if he can.</param>
    public void ShowRival(DataUser member, string? whyNot) =>
        View.ShowRival(selectedDataIndex, Duellist.Of(member.dt), LadderSteps.NameOf(member.dtl.rk), Power(member.dt.po), whyNot,
        [.. member.dt.al.Chunk(2).Where(pair => pair.Length == 2).Select(pair => Charm(pair[0], pair[1]))]);

    static Reward? Charm(int id, int level) =>
        id < 0
            ? null
            : Reward.Of(new Item(TypeResources.Accessory, id, 1)) with { Amount = level < 1 ? "" : level < LastLevelOfCharms ? $"+{level}" : Text("max") };
}

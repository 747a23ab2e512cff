using Krelo.Combat;
using Krelo.Core;
using Krelo.MatchUi;
using Krelo.Profile;

namespace Krelo.Tests;

/// <summary>What is seen around a duel, and after it.</summary>
public class DuelHudTests : DuelRoom
{
    static ControlUIPVP Hud => (ControlUIPVP)ControlUIModeBase.controls!;

    [Fact]
    public void What_one_hero_has_on_the_left_the_other_has_on_the_right()
    {
        Record.namePVP = "Pip Oddsock";
        var match = Begin(theirs: DuelScene.Fighter(3));
        Assert.Equal(("Pip Oddsock", "Vera Hotsoup", 3, "41"), (Hud.txtNamePlayer.Text, Hud.txtNameEnemy.Text, Hud.avatarEnemy.Hero, Hud.txtLevelEnemy.Text));
        match.eController!.stat.health.SetPercent(0.4f);
        match.mController.stat.health.SetPercent(0.9f);
        Assert.Equal((0.4f, 0.9f), (Hud.SliderHpEnemy.Value, Hud.SliderHpPlayer.Value));
        match.OnOffBonusUI(TypeBonusInMap.Atk, true, true);
        match.OnOffBonusUI(TypeBonusInMap.HP, true, true);
        Assert.Equal((true, false, false), (Hud.iconAtkEnemy.Object.IsShown, Hud.iconDefEnemy.Object.IsShown, Hud.iconAtk.Object.IsShown));
    }

    [Fact]
    public void A_result_keeps_what_was_never_reached_before_and_leads_on_once()
    {
        var all = GameCounter.Instance.allTimeCounterData;
        (Record.battleStreak, Record.EloWeek, all.HighestWinstreak, all.HighestElo) = (6, 1100, 5, 2000);
        var match = Begin();
        match.eController!.stat.health.Minus(float.MaxValue);
        Until(() => Hud.controlWinLosePVP.View.Window.IsOpen, 20);
        Assert.Equal((7, 2000, 1), (all.HighestWinstreak, all.HighestElo, all.JoinedBattesArena));
        Hud.controlWinLosePVP.View.Again.Click();
        Hud.controlWinLosePVP.View.Home.Click();
        Assert.Equal(TypeEventScene.OpenPVP, SceneManager.Instance.eventChangeScene);
    }
}

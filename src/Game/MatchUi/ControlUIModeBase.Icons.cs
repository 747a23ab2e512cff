/*
 * Shows which boosts, charms and potions help the hero, and passes the auto-play switches on to
 * the hero's auto controller. InitIcons needs the widgets from Build and reads the current match.
 * The switches are stored in Hub, so the setters write there first and then call CheckAutoPlayer,
 * which applies them to the hero if there is one.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Icons of everything that helps the hero, and the auto-play switches.</summary>
public abstract partial class ControlUIModeBase
{
    /// <summary>Marks of double, triple and fivefold gold and experience.</summary>
    public string[] textureRatios = ["x2", "x3", "x5"];

    public virtual void InitIcons()
    {
        // Comes before the test for a match, so the switches are refreshed even when there are no
        // boosts to show.
        CheckAuto();
        if (Match is not { } match) return;
        ShowRatio(iconXP, match.ratioExp, "notification_booster_exp");
        ShowRatio(iconGold, match.ratioGold, "notification_booster_gold");
        foreach (int powerUp in match.dataPowerUp)
            switch (powerUp)
            {
                case 0: iconPowerAtk.Appear(); break;
                case 1: iconPowerHp.Appear(); break;
                case 2: iconPowerAtkSpeed.Appear(); break;
                case 3: iconPowerDef.Appear(); break;
                default: Log.Error("Type Power Up is not exist: " + powerUp); break;
            }
        // Adds the attack, defence and health icons but not the speed icon. Those that dataPowerUp
        // has already shown are skipped, so they don't appear twice.
        if (DataSceneManager.Instance.isPowerUpVideo)
            foreach (var icon in new[] { iconPowerAtk, iconPowerDef, iconPowerHp })
                if (!icon.Object.IsShown) icon.Appear();
        InitIconsAccessory(match.dataHero.al, iconAccessories);
        // Comes last, when it is settled which icons are shown.
        grid.Arrange();
    }

    void ShowRatio(BoostIcon icon, int ratio, string hint)
    {
        // A ratio of 1 or less is no boost, and its icon stays hidden.
        if (ratio <= 1) return;
        // The mark is found by position: a ratio of 3 gives index 1 and so x3. A new ratio needs
        // an entry in textureRatios and a case here.
        icon.Mark = textureRatios[ratio switch { 5 => 2, 3 => 1, _ => 0 }];
        icon.Hint = HudText.Of(hint, ratio);
        icon.Appear();
    }

    /// <summary>Shows the charms of a hero. <paramref name="list"/> consists of pairs: a charm and its level.</summary>
    public void InitIconsAccessory(IReadOnlyList<int> list, BoostIcon[] icons)
    {
        // Stops at the shorter of pairs and icons. The list [7, 2, -1, 0] puts charm 7 in the
        // first icon and leaves the second as it was, and the level 2 isn't read here.
        for (int i = 0; i < list.Count / 2 && i < icons.Length; i++)
        {
            if (list[2 * i] < 0) continue;                 // empty slot
            var charm = AccessoriesHelper.GetAccessoryData(list[2 * i]);
            icons[i].Picture = charm.spriteName;
            icons[i].Hint = charm.NameLocalize;
            icons[i].Appear();
        }
    }

    /// <summary>
    /// This version shows the player's own row and doesn't look at isEnemy, so a HUD with a second
    /// row has to override it.
    /// </summary>
    public virtual void OnOffBonusUI(TypeBonusInMap typeBonus, bool value, bool isEnemy) => ShowPotionIcon(cups, potionIcons, typeBonus, value);

    // ---- auto-play

    /// <summary>Applies both auto-play switches again, and shows them if the player may use them.</summary>
    public void CheckAuto()
    {
        SetAuto();
        autoIcons.CheckActiveAuto();
        ShowBoughtTime(Hub.IsActiveAutoMode);
    }

    public void SetAuto()
    {
        // Stores the values that are already there. The point is to go through the virtual
        // setters, so that the overrides and CheckAutoPlayer run.
        SetAutoAttack(Hub.isActivedAutoAttack);
        SetAutoSkill(Hub.isActivedAutoSkill);
    }

    public virtual void SetAutoAttack(bool active)
    {
        Hub.isActivedAutoAttack = active;
        CheckAutoPlayer();
    }

    public virtual void SetAutoSkill(bool active)
    {
        Hub.isActivedAutoSkill = active;
        CheckAutoPlayer();
    }

    static void CheckAutoPlayer()
    {
        // Leaves when there is no hero, or when auto-play is off both for the hero and in Hub, as
        // nothing would change then.
        if (Match?.mController is not { } hero || !hero.autoController.IsAuto && !Hub.IsActiveAutoMode)
            return;
        // If the mode is active, the hero's controller checks the switches again. Otherwise the
        // hero is still playing by itself and is stopped.
        if (Hub.IsActiveAutoMode) hero.autoController.CheckAutoPlayer(); else hero.autoController.SetAutoPlayer(false);
    }

    public virtual void ClickAutoAttack() => SetAutoAttack(!Hub.isActivedAutoAttack);
    public virtual void ClickAutoSkill() => SetAutoSkill(!Hub.isActivedAutoSkill);

    public void EnableAutoMode()
    {
        ShowBoughtTime(true);
        if (Hub.IsEnableAutoButton) autoIcons.ActiveAuto();
        else autoIcons.DeActiveAuto();
    }

    public virtual void DisableAutoMode()
    {
        autoIcons.DeActiveAuto();
        ShowBoughtTime(false);
    }

    /// <summary>Shows the bought auto-play time together with its buttons. A player with unlimited auto-play doesn't see it.</summary>
    void ShowBoughtTime(bool show) => timeAutoRemaining.Object.Show(show && !Hub.isActiveAutoMode && Hub.IsEnableAutoButton);

    /// <summary>Updates the auto-play time that is left.</summary>
    public void ShowAutoRemainingTime(int secondsPlayed)
    {
        // A hidden label isn't updated, so it has to be shown before its first text can be set.
        if (!timeAutoRemaining.Object.IsShown) return;
        // Stops at zero: 600 seconds bought and 650 played give 0 and not -50.
        int left = Math.Max(ResourcesUtil.Instance.TotalTimeAuto - secondsPlayed, 0);
        // The text is written into a buffer on the stack, which has room for 16 characters and is
        // gone after this call.
        timeAutoRemaining.Set(Leaderboards.TimeText(left, stackalloc char[16]));
    }
}

/*
 * Lists what the player can still improve and offers the ways out of a match. OnCreate wires the
 * buttons once, while Open works out options and buttons afresh from the current match before the
 * panel appears. The three improvement buttons leave the match directly, and the others go through
 * CloseAnd, which closes the panel before it acts.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Shows ways to become stronger. Each leaves the match and opens its window of the menu.</summary>
public sealed class ControlUIStronger : AnimatorPanel
{
    /// <summary>
    /// AllSkills counts list entries, not skills: a full list of 20 entries holds 10 pairs. With
    /// fewer entries, or with a level below 9 at an odd index, something can still be improved.
    /// </summary>
    const int AllSkills = 20, HighestSkill = 9;

    StrongerView view = null!;

    public event Action? Closed;

    /// <summary>
    /// Looked up at each use instead of being stored, since it can be null or change while the
    /// panel exists.
    /// </summary>
    static ManagerModeBase? Match => ManagerModeBase.Instance;
    /// <summary>
    /// Without a match the pattern fails, so the gift is hidden. The same goes for a claimed gift
    /// or a missing ad.
    /// </summary>
    static bool canShowGift => Match is { isClaimGift: false } && AdsManager.Instance.HaveAds();
    static bool canShowSpin => Match is { isClaimSpin: false };

    protected override void OnCreate()
    {
        view = Object.Add<StrongerView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        // This and the next two leave the match without calling Close, so they don't raise Closed.
        view.Gear.Clicked += () => Match?.LeaveFor(TypeEventScene.OpenUpdateChar);
        view.Skills.Clicked += () => Match?.LeaveFor(TypeEventScene.OpenUpgradeSkill);
        view.Charms.Clicked += () => Match?.LeaveFor(TypeEventScene.OpenAccessories);
        view.Home.Clicked += () => CloseAnd(match => match.BackMenu());
        view.Again.Clicked += () => CloseAnd(match => match.ReplayGame());
        view.Next.Clicked += () => CloseAnd(match => (match as ManagerPVEMode)?.NextToMap());
        view.Spin.Clicked += () => CloseAnd(match => match.OpenSpin());
        view.Gift.Clicked += () => CloseAnd(match => match.OnClickGift());
    }

    /// <summary>
    /// Closed is raised before the action runs. The match is read only after that, and the action
    /// is dropped if there is none.
    /// </summary>
    void CloseAnd(Action<ManagerModeBase> then)
    {
        Close();
        if (Match is { } match) then(match);
    }

    public override void Open()
    {
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        InitStronger();
        // The order matters. Trick mode comes first, or a later case would take it. Raids are
        // named so that they never reach the stage cases, and a missing match also lands in the
        // second case because null is not a ManagerPVEMode. The last two cases are thus left with
        // stages, won or lost.
        switch (Match)
        {
            case ManagerTrickMode: InitLoseTrickMode(); break;
            case ManagerRaidMode or not ManagerPVEMode: InitEndless(); break;
            case { isWinGame: true }: InitWinPVE(); break;
            default: InitLosePVE(); break;
        }
        OpenPanelOnly();
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        ClosePanelOnly();
        Closed?.Invoke();
    }

    // ---- buttons for each mode and result

    public void InitWinPVE() => view.ShowButtons(again: false, next: true, spin: false, canShowGift);
    public void InitLosePVE() => view.ShowButtons(again: true, next: false, spin: false, canShowGift);
    public void InitLoseTrickMode() => view.ShowButtons(again: false, next: false, canShowSpin, canShowGift);
    void InitEndless() => view.ShowButtons(again: false, next: false, spin: false, canShowGift);

    // ---- possible improvements

    /// <summary>Shows only what can still be improved. Charms always can, once they are unlocked.</summary>
    public void InitStronger()
    {
        // Without a hero the options stay as they were.
        if (Match?.dataHero is not { } hero) return;
        view.ShowOptions(CanImproveEquipment(hero), CanImproveSkills(hero.sl), ModeManager.Instance.CanUnlockAccessory, WeaponOf(hero), SkillOf(hero));
    }

    /// <summary>
    /// One of the four levels below the maximum is enough.
    /// </summary>
    public static bool CanImproveEquipment(DataPlayerInGamePlay hero) => new[] { hero.w, hero.a, hero.r, hero.v }.Any(level => level < UtilityGame.MAX_EQUIPMENT_LEVEL);

    /// <param name="skills">Pairs of numbers: position in the skill tree × 100, then the level.</param>
    public static bool CanImproveSkills(IReadOnlyList<int>? skills) =>
        skills == null || skills.Count < AllSkills || skills.Where((_, i) => i % 2 == 1).Any(level => level < HighestSkill);

    /// <summary>
    /// Needs both the weapon and the row for its level. If either is missing, the result is an
    /// empty path.
    /// </summary>
    static string WeaponOf(DataPlayerInGamePlay hero)
    {
        var gear = ObjectDataManager.Instance.equipmentCollection;
        return gear.GetWeapon(hero.h) is { } weapon && gear.GetDataLevel(hero.w) is { } row ? weapon.GetLinkIcon(row.IconId) : "";
    }

    /// <summary>
    /// Uses the first pair of the list: an entry of 300 gives position 3. A hero with no skills yet
    /// gets position 1.
    /// </summary>
    static string SkillOf(DataPlayerInGamePlay hero) =>
        "skills/skill_" + ObjectDataManager.Instance.GetSkillData(hero.h, hero.sl is { Count: > 0 } skills ? skills[0] / 100 : 1).skillId;
}

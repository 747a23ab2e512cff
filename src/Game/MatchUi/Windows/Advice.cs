using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;

namespace Krelo.MatchUi;

/// <summary>A suggestion how to become stronger, and the action of its button.</summary>
/// <param name="ButtonKey">Text key of the button.</param>
public sealed record Advice(string Text, string Picture, Action? Improve, string ButtonKey = "improve")
{
    const int MinLag = 2, FirstSteps = 7;
    /// <summary>Number of levels by which the amulet may lag behind the other equipment.</summary>
    const int AllowedLag = 3;
    /// <summary>With this multiple of the recommended power a hero needs no gold to win a stage.</summary>
    const float EasyFactor = 1.25f;
    /// <summary>With this multiple of the recommended power there is no suggestion at all.</summary>
    const float NoAdviceFactor = 2;

    /// <summary>Returns a suggestion after a defeat: to play without auto-attack if the hero is strong enough for the stage, to learn a skill, to improve
    /// lagging equipment, or to earn the gold for it.</summary>
    public static Advice AfterDefeat(ManagerModeBase match)
    {
        bool isOnAuto = match is { mController.autoController: { IsAssisting: true, isAutoAttack: true } };
        var withoutAuto = new Advice(HudText.Of("fight_yourself"), "icons/crossed-sabres", Improve: null);
        if (isOnAuto && match is ManagerPVEMode lost && StagePower.IsEnough(GameManager.Instance.GetBattlePoint(), lost.RecommendedPower))
            return withoutAuto;
        var gear = Weakest(match.dataHero, match is ManagerPVEMode stage and not ManagerRaidMode ? Expected(stage.LevelMap, stage.mapId, stage.stageId) : null);
        return Best(gear, node => node.CanUpdate(), match.LeaveFor) ?? AdviseGoldOrExp(match, gear) ?? AdviseEquipment(gear, isPaid: false, MinLag, match.LeaveFor)
            ?? (match is not ManagerPVEMode or ManagerRaidMode ? new(HudText.Of("stronger_text"), "icons/open-book", match.OpenStronger)
                : isOnAuto ? withoutAuto : new(HudText.Of("watch_them"), "icons/open-book", Improve: null));
    }

    /// <summary>Returns a suggestion before a stage; it never costs souls. Null if nothing is needed or possible.</summary>
    /// <param name="go">Opens a window of the menu.</param>
    public static Advice? BeforeStage(TypeLevelMap level, int map, int stage, Action<TypeEventScene> go)
    {
        if (HasPower(NoAdviceFactor, level, map, stage)) return null;
        var gear = Weakest(GameManager.Instance.GetDataPlayerInGamePlay(), Expected(level, map, stage));
        return Best(gear, node => node.CanUpgradeWithGold, go)
            ?? (IsStrongEnough(level, map, stage) ? null : AdviseEquipment(gear, isPaid: false, MinLag, go: null));
    }

    /// <summary>Whether the hero is strong enough to win a stage without an improvement.</summary>
    public static bool IsStrongEnough(TypeLevelMap level, int map, int stage) => HasPower(EasyFactor, level, map, stage);

    static bool HasPower(float times, TypeLevelMap level, int map, int stage) =>
        GameManager.Instance.GetBattlePoint() >= times * StagePower.Of(level, map, stage);

    static Advice? Best(Lag? gear, Predicate<SkillPlayer> canPay, Action<TypeEventScene> go) =>
        AdviseSkill(node => node.SkillBase is SkillActive && node.CanUpgradeWithGold, go) ?? AdviseEquipment(gear, isPaid: true, MinLag, go)
        ?? AdviseSkill(canPay, go) ?? AdviseEquipment(gear, isPaid: true, 0, go);

    /// <summary>The gold of the last match is credited by then.</summary>
    static bool CanPay(int gold) => gold > 0 && ResourcesUtil.Instance.GetResourceGold() >= gold;

    static Advice? AdviseSkill(Predicate<SkillPlayer> canPay, Action<TypeEventScene> go)
    {
        // more gold doesn't make him stronger
        var skill = SkillTree.Instance.NextToLearn(node => node.SkillBase.TypeName != SkillTypeName.AddGoldDrop && canPay(node));
        return skill == null
            ? null
            : new(HudText.Of("can_learn", skill.SkillBase.Name), "skills/skill_" + skill.Data.skillId, () => go(TypeEventScene.OpenUpgradeSkill));
    }

    /// <summary>Suggestion for a hero who is too weak for a campaign stage: to improve equipment that doesn't even lag behind, or to repeat a won stage; for
    /// gold, or for experience if his equipment waits for his next level.</summary>
    static Advice? AdviseGoldOrExp(ManagerModeBase match, Lag? gear)
    {
        if (match is not ManagerPVEMode stage
            || match is ManagerRaidMode
            || IsStrongEnough(stage.LevelMap, stage.mapId, stage.stageId))
            return null;
        if (AdviseEquipment(gear, isPaid: true, int.MinValue, match.LeaveFor) is { } better)
            return better;
        if (EasyGold.Find() is not { } run) return null;
        string aim = gear == null ? "grow" : "earn";
        var text = HudText.Of(aim + (run.ByShortcut ? "_by_shortcut" : "_again"), $"{run.Map + 1}-{run.StageId + 1}", UtilityGame.ConvertKMT((long)run.Gold));
        return new(text, gear == null ? "items/currency/exp_small" : "ui/coin_gold",
            () => match.LeaveFor(TypeEventScene.OpenEasyGold), run.ByShortcut ? "skip" : "fight");
    }

    /// <param name="isPaid">Whether the player must have the gold for it, or must lack it.</param>
    /// <param name="least">The least number of levels by which the equipment lags behind the stage.</param>
    static Advice? AdviseEquipment(Lag? gear, bool isPaid, int least, Action<TypeEventScene>? go) =>
        gear is not { } weak || weak.Behind < least || CanPay(weak.Row.PriceGold) != isPaid
            ? null
            : new(weak.Words ?? HudText.Of("can_improve"), weak.Piece.GetLinkIcon(weak.Row.IconId),
                go == null ? null : () => go(TypeEventScene.OpenUpdateChar));

    /// <param name="Behind">Number of levels by which it lags behind the stage, as far as the hero's own level allows to catch up.</param>
    readonly record struct Lag(string Name, Equipment Piece, EquipmentDataLevel Row, int Behind)
    {
        public string? Words => Behind >= MinLag ? HudText.Of("weaker_" + Name, Behind) : null;
    }

    /// <summary>Returns the piece of equipment that lags most: 0 weapon, 1 armour, 2 ring, 3 amulet. If that can't be improved now, it is the amulet, which is
    /// cheaper.</summary>
    public static int Weakest(DataPlayerInGamePlay hero)
    {
        int[] levels = [hero.w, hero.a, hero.r];
        int least = levels.Min();
        return hero.v + AllowedLag < least || CanRaise(hero.v) && !CanRaise(least) ? levels.Length : Array.IndexOf(levels, least);

        static bool CanRaise(int level) =>
            level < Highest && ObjectDataManager.Instance.equipmentCollection.GetDataLevel(level) is { } row && CanPay(row.PriceGold);
    }

    /// <summary>Equipment can't have a higher level than its hero.</summary>
    static int Highest => Math.Min(GameManager.Instance.HeroLv.Lv, UtilityGame.MAX_EQUIPMENT_LEVEL);

    /// <param name="expected">The equipment level for which the stage is made; null outside the campaign.</param>
    static Lag? Weakest(DataPlayerInGamePlay hero, int? expected)
    {
        var gear = ObjectDataManager.Instance.equipmentCollection;
        (string Name, int Level, Equipment? Piece)[] pieces =
            [("weapon", hero.w, gear.GetWeapon(hero.h)), ("armour", hero.a, gear.GetArmor(hero.h)), ("ring", hero.r, gear.Ring),
                ("amulet", hero.v, gear.Armulet)];
        var (name, level, piece) = pieces[Weakest(hero)];
        return piece == null || gear.GetDataLevel(level) is not { } row || level >= Highest
            ? null
            : new(name, piece, row, expected is { } wanted ? Math.Min(wanted, Highest) - level : 0);
    }

    /// <summary>Returns the equipment level for which a stage is made: one more with each of the first stages, later derived from the recommended
    /// power.</summary>
    static int Expected(TypeLevelMap level, int map, int stage) => Math.Max(Math.Min(map * UtilityGame.MAX_STAGE_IN_MAP + stage, FirstSteps),
        (int)(7 * (MathF.Pow(StagePower.RelativePower(level, map, stage), 1 / 2.25f) - 1)));
}

/// <summary>Shows a suggestion and its button.</summary>
public sealed class AdvicePanel : Widget
{
    Picture thing = null!;
    Label text = null!;
    Button improve = null!;
    Advice? advice;

    public void Build()
    {
        this.Put<Picture>("patch", new(0, 0, 680, 104), p => p.Sprite = Paper.Patch(680, 104, "#ecd9b2", radius: 14));
        thing = this.Put<Picture>("thing", new(18, 14, 76, 76));
        this.Put<Label>("title", new(116, 12, 380, 26), l => l.Style = new(19, Face.Display, Pigment.Vermilion, ShrinkToFit: true))
            .SetTextKey("what_would_help");
        text = this.Put<Label>("text", new(116, 42, 330, 52), l =>
        {
            l.Style = new(18, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true);
            l.Pivot = default;
        });
        improve = this.Put<Button>("improve", new(504, 26, 160, 52), b => b.Colour = Pigment.Malachite);
        improve.Clicked += () => advice?.Improve?.Invoke();
    }

    public void Show(Advice advice, float at)
    {
        this.advice = advice;
        text.Text = advice.Text;
        improve.SetTextKey(advice.ButtonKey);
        thing.Name = advice.Picture;
        thing.Tint = advice.Picture.StartsWith("icons/") ? Pigment.Umber : Colour.White;
        // the button leads to the menu scene
        bool can = advice.Improve != null && Stage.Scenes.Has(nameof(NameScene.mainMenu));
        improve.Object.Show(can);
        text.Width = can ? 330 : 540;
        this.FadeIn(at);
    }
}

using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Skills;

namespace Krelo.MatchUi;

/// <summary>One thing that would have helped, and what leads there.</summary>
/// <param name="Deed">The key of what stands on the button.</param>
public sealed record Advice(string Text, string Picture, Action? Improve, string Deed = "improve")
{
    const int Matters = 2, FirstSteps = 7;
    /// <summary>An amulet can wait for so many levels of the others.</summary>
    const int Patience = 3;
    /// <summary>With so much more power than a stage asks for nobody needs gold to win it.</summary>
    const float Plenty = 1.25f;
    /// <summary>With so much more he may go there in his shirt.</summary>
    const float Invincible = 2;

    /// <summary>What a beaten hero can do about it now: learn a new blow, catch up with his gear, learn more, or buy something better. Without gold for
    /// that, where it is earned easily. But first of all his player can fight himself.</summary>
    public static Advice For(ManagerModeBase match)
    {
        if (match is ManagerPVEMode && match.mController.autoController is { Helps: true, isAutoAttack: true })
            return new(HudText.Of("fight_yourself"), "icons/crossed-sabres", null);
        var gear = Weakest(match.dataHero, match is ManagerPVEMode stage and not ManagerRaidMode ? Expected(stage.LevelMap, stage.mapId, stage.stageId) : null);
        return Best(gear, node => node.CanUpdate(), match.LeaveFor) ?? Grow(match, gear) ?? ToBuy(gear, isPaid: false, Matters, match.LeaveFor)
            ?? new(HudText.Of("watch_them"), "icons/open-book", match is ManagerPVEMode and not ManagerRaidMode ? null : match.OpenStronger);
    }

    /// <summary>The same before a stage, but nobody is asked for cinnabar yet. Null if there is nothing that he could or needs to do.</summary>
    /// <param name="go">Leads to a room of his.</param>
    public static Advice? Before(TypeLevelMap level, int map, int stage, Action<TypeEventScene> go)
    {
        if (Outgrows(Invincible, level, map, stage)) return null;
        var gear = Weakest(GameManager.Instance.GetDataPlayerInGamePlay(), Expected(level, map, stage));
        return Best(gear, node => node.CallsForGold, go) ?? (HasPlenty(level, map, stage) ? null : ToBuy(gear, isPaid: false, Matters, null));
    }

    /// <summary>He is strong enough to win a stage as he is.</summary>
    public static bool HasPlenty(TypeLevelMap level, int map, int stage) => Outgrows(Plenty, level, map, stage);

    static bool Outgrows(float times, TypeLevelMap level, int map, int stage) =>
        GameManager.Instance.GetBattlePoint() >= times * StagePower.Of(level, map, stage);

    static Advice? Best(Lag? gear, Predicate<SkillPlayer> canPay, Action<TypeEventScene> go) =>
        ToLearn(node => node.SkillBase is SkillActive && node.CallsForGold, go) ?? ToBuy(gear, isPaid: true, Matters, go)
        ?? ToLearn(canPay, go) ?? ToBuy(gear, isPaid: true, 0, go);

    /// <summary>The gold of this fight is there already.</summary>
    static bool CanPay(int gold) => gold > 0 && ResourcesUtil.Instance.GetResourceGold() >= gold;

    static Advice? ToLearn(Predicate<SkillPlayer> canPay, Action<TypeEventScene> go)
    {
        var skill = SkillTree.Instance.NextToLearn(node => node.SkillBase.TypeName != SkillTypeName.AddGoldDrop && canPay(node));      // gold helps nobody up
        return skill == null
            ? null
            : new(HudText.Of("can_learn", skill.SkillBase.Name), "skills/skill_" + skill.Data.skillId, () => go(TypeEventScene.OpenUpgradeSkill));
    }

    /// <summary>Whoever isn't strong enough spends the gold that he has, also on gear that keeps up with the stage; without any he earns some. Gear that can't be
    /// raised waits for its hero: he has to learn.</summary>
    static Advice? Grow(ManagerModeBase match, Lag? gear)
    {
        if (match is not ManagerPVEMode stage
            || match is ManagerRaidMode
            || HasPlenty(stage.LevelMap, stage.mapId, stage.stageId))
            return null;
        if (ToBuy(gear, isPaid: true, int.MinValue, match.LeaveFor) is { } better) return better;
        if (EasyGold.Find() is not { } run) return null;
        string aim = gear == null ? "grow" : "earn";
        var text = HudText.Of(aim + (run.ByShortcut ? "_by_shortcut" : "_again"), $"{run.Map + 1}-{run.StageId + 1}", UtilityGame.ConvertKMT((long)run.Gold));
        return new(text, gear == null ? "items/currency/exp_small" : "ui/coin_gold", () => match.LeaveFor(TypeEventScene.OpenEasyGold), run.ByShortcut ? "skip" : "fight");
    }

    /// <param name="isPaid">He has the gold for it.</param>
    /// <param name="least">It lags behind the stage by so many levels.</param>
    static Advice? ToBuy(Lag? gear, bool isPaid, int least, Action<TypeEventScene>? go) =>
        gear is not { } weak || weak.Behind < least || CanPay(weak.Row.PriceGold) != isPaid
            ? null
            : new(weak.Words ?? HudText.Of("can_improve"), weak.Piece.GetLinkIcon(weak.Row.IconId), go == null ? null : () => go(TypeEventScene.OpenUpdateChar));

    /// <param name="Behind">The levels that it lags behind, as far as he can catch up.</param>
    readonly record struct Lag(string Name, Equipment Piece, EquipmentDataLevel Row, int Behind)
    {
        public string? Words => Behind >= Matters ? HudText.Of("weaker_" + Name, Behind) : null;
    }

    /// <summary>The piece of a hero's gear that lags most: weapon, armour, ring or amulet, from 0. If that can't be raised now, the amulet,
    /// which is cheaper.</summary>
    public static int Weakest(DataPlayerInGamePlay hero)
    {
        int[] levels = [hero.w, hero.a, hero.r];
        int least = levels.Min();
        return hero.v + Patience < least || CanRaise(hero.v) && !CanRaise(least) ? levels.Length : Array.IndexOf(levels, least);

        static bool CanRaise(int level) =>
            level < Highest && ObjectDataManager.Instance.equipmentCollection.GetDataLevel(level) is { } row && CanPay(row.PriceGold);
    }

    /// <summary>No piece gets ahead of its hero.</summary>
    static int Highest => Math.Min(GameManager.Instance.HeroLv.Lv, UtilityGame.MAX_EQUIPMENT_LEVEL);

    /// <param name="expected">The level that a stage is made for; elsewhere nobody expects one.</param>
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

    /// <summary>The level of gear that a stage is made for: one more with each of the first stages, later what makes somebody so strong.</summary>
    static int Expected(TypeLevelMap level, int map, int stage) => Math.Max(Math.Min(map * UtilityGame.MAX_STAGE_IN_MAP + stage, FirstSteps),
        (int)(7 * (MathF.Pow(StagePower.Times(level, map, stage), 1 / 2.25f) - 1)));
}

/// <summary>The patch of a sheet on which it stands.</summary>
public sealed class AdvicePatch : Widget
{
    Picture thing = null!;
    Label text = null!;
    Button improve = null!;
    Advice? advice;

    public void Build()
    {
        this.Put<Picture>("patch", new(0, 0, 680, 104), p => p.Sprite = Paper.Patch(680, 104, "#ecd9b2", 14));
        thing = this.Put<Picture>("thing", new(18, 14, 76, 76));
        this.Put<Label>("title", new(116, 12, 380, 26), l => l.Style = new(19, Face.Display, Pigment.Vermilion, ShrinkToFit: true)).Says("what_would_help");
        text = this.Put<Label>("text", new(116, 42, 330, 52), l =>
            (l.Style, l.Pivot) = (new(18, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true), default));
        improve = this.Put<Button>("improve", new(504, 26, 160, 52), b => b.Colour = Pigment.Malachite);
        improve.Clicked += () => advice?.Improve?.Invoke();
    }

    public void Show(Advice advice, float at)
    {
        this.advice = advice;
        text.Text = advice.Text;
        improve.Says(advice.Deed);
        (thing.Name, thing.Tint) = (advice.Picture, advice.Picture.StartsWith("icons/") ? Pigment.Umber : Colour.White);
        // there must be a menu that can do it
        bool can = advice.Improve != null && Stage.Scenes.Has(nameof(NameScene.mainMenu));
        improve.Object.Show(can);
        text.Width = can ? 330 : 540;
        this.FadeIn(at);
    }
}

using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>One thing that would have helped, and what leads there.</summary>
public sealed record Advice(string Text, string Picture, Action? Improve)
{
    const int Matters = 2, CheapLevels = 7;

    /// <summary>A hero's pieces should grow with him: at first level by level, then one for three or four of his own.</summary>
    static int Expected(int heroLevel) => Math.Max(Math.Min(heroLevel, CheapLevels), (int)(7 * (MathF.Pow(1 + heroLevel / 34f, 1.2f) - 1)));

    /// <summary>Looks at what lags behind most.</summary>
    public static Advice For(ManagerModeBase match)
    {
        var hero = match.dataHero;
        var gear = ObjectDataManager.Instance.equipmentCollection;
        (string Name, int Level, Equipment? Piece)[] pieces =
            [("weapon", hero.w, gear.GetWeapon(hero.h)), ("armour", hero.a, gear.GetArmor(hero.h)), ("ring", hero.r, gear.Ring), ("amulet", hero.v, gear.Armulet)];
        var (name, level, piece) = pieces.MinBy(p => p.Level);
        int behind = Expected(hero.l) - level;
        if (behind >= Matters && piece != null && gear.GetDataLevel(level) is { } row)
            return new(HudText.Of("weaker_" + name, behind), piece.GetLinkIcon(row.IconId), () => match.LeaveFor(TypeEventScene.OpenUpdateChar));
        return new(HudText.Of("watch_them"), "icons/open-book", match is ManagerPVEMode and not ManagerRaidMode ? null : match.OpenStronger);
    }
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
        text = this.Put<Label>("text", new(116, 42, 330, 52), l => (l.Style, l.Pivot) = (new(18, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true), default));
        improve = this.Put<Button>("improve", new(504, 26, 160, 52), b => b.Colour = Pigment.Malachite);
        improve.Says("improve");
        improve.Clicked += () => advice?.Improve?.Invoke();
    }

    public void Show(Advice advice, float at)
    {
        this.advice = advice;
        text.Text = advice.Text;
        (thing.Name, thing.Tint) = (advice.Picture, advice.Picture.StartsWith("icons/") ? Pigment.Umber : Colour.White);
        // there must be a menu that can do it
        bool can = advice.Improve != null && Stage.Scenes.Has(nameof(NameScene.mainMenu));
        improve.Object.Show(can);
        text.Width = can ? 330 : 540;
        this.FadeIn(at);
    }
}

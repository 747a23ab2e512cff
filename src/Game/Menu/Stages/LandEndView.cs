/*
 * Celebrates a completed map. LandEnd builds the view once and, on each Open, fills it through
 * Show before the popup opens. Show sets the texts, places the hero and the enemies of the map,
 * and times the effects one after another: the window opens, the colours spread over the picture,
 * the stamp lands and the line of text fades in.
 */
using Krelo.Engine;
using Krelo.Events;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The popup for a completed map: its scenery, and the defeated enemies with the hero.</summary>
public sealed class LandEndView : PopupView
{
    const float Wide = 880, High = 504, PictureWide = 808, PictureHigh = 296, Zoom = 0.78f, PaintSeconds = 1.1f;

    Vignette picture = null!;
    StampedWord stamp = null!;
    Label line = null!, stars = null!, next = null!;

    public Button Continue { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(Wide, High, Pigment.Vermilion);
        // Centres the picture: (880 - 808) / 2 leaves 36 on each side.
        picture = Window.Put<Vignette>("picture", new((Wide - PictureWide) / 2, 40, PictureWide, PictureHigh), v => v.Build());
        picture.Land.Zoom = Zoom;
        picture.Ground = PictureHigh - 62;
        stamp = Window.Put<StampedWord>("stamp", new(614, 388, 226, 64));
        line = Window.Put<Label>("line", new(60, 346, Wide - 120, 32), l => l.Style = new(22, Align: Align.Centre, ShrinkToFit: true));
        Window.Put<Picture>("star", new(Wide / 2 - 76, 384, 34, 34), p => p.Sprite = Paper.Star(34));
        stars = Window.Put<Label>("stars", new(Wide / 2 - 34, 384, 204, 34), l => l.Style = new(24, Face.Display, Pigment.Umber, ShrinkToFit: true));
        next = Window.Put<Label>("next", new(60, 424, Wide - 120, 28), l => l.Style = new(19, Colour: Pigment.Umber, Align: Align.Centre, ShrinkToFit: true));
        Continue = PutButton(PutRow("buttons"), Pigment.Gold, "onward");
        Window.FirstFocus = Continue;
    }

    /// <param name="starsWon">Text with the stars, such as "38 / 45".</param>
    /// <param name="hero">Index of the player's hero.</param>
    public void Show(int map, string starsWon, int hero, bool isLast)
    {
        SetTexts(() =>
        {
            Window.Title.Text = Localize.GetLocalizedString("map_name_" + map);
            line.Text = Localize.GetLocalizedString(isLast ? "victory_story" : "land_over_line");
            // Maps count from 0 and the last one has no successor to name, so the text stays empty
            // there.
            next.Text = isLast ? "" : UtilityGame.Format(Localize.GetLocalizedString("land_next"), Localize.GetLocalizedString("map_name_" + (map + 1)));
            Continue.SetText(Localize.GetLocalizedString("next"));
        });
        stars.Text = starsWon;
        // The map indexes both this table and MenuCharacter.Lands, so a new map needs an entry in
        // each. Lands covers maps 0 to 5.
        var (folder, from, sky, size) = LandSlice.Views[map];
        picture.Show(folder, TimeOfDay.Day, from, sky);
        var who = MenuCharacter.Lands[map];
        // The final boss is drawn at exactly this size, and the others grow by the same factor to
        // keep their proportions. If size is 0.6 on map 0, the factor is 0.6 / 0.3 = 2 and the
        // middle boss gets 0.38 * 2 = 0.76.
        float grows = size / who.Size;                     // scale from the map to this picture
        // The enemies are turned to face the hero, who stands to their left at 214 and looks
        // right.
        picture.AddCharacter(who.Small[0], 356, 0.5f * grows, turned: true, hasAllParts: true);
        picture.AddCharacter(who.Botch, 488, who.BotchSize * grows, turned: true, hasAllParts: true);
        picture.AddCharacter(who.Blunder, 670, size, turned: true, hasAllParts: true);
        var own = picture.AddCharacter("hero" + hero, 214, 0.54f * grows).Figure;
        own.DressAsCurrentHero();
        own.Play(0, "win", loop: false);
        own.Add(0, "idle", loop: true);
        float at = WindowAnimation.OpenTime + 0.1f;
        // The tween starts late, so its first value is set by hand. Otherwise the popup would open
        // with whatever an earlier showing left.
        picture.Land.Painted = PictureWide * 0.5f;
        // The painted width runs from 404 to 808. At the end it becomes unlimited, so that no edge
        // of the paint remains.
        Tween.Value(picture.Object, 0.5f, 1, PaintSeconds, share => picture.Land.Painted = share >= 1 ? float.MaxValue : PictureWide * share,
            Ease.InOutSine).Delay(at).RealTime();
        if (!isLast) Stage.Service<Sound>().PlayOnce("new_land");
        // The view is reused, so a stamp from an earlier map has to be hidden until its turn
        // comes, when the painting ends.
        stamp.Object.Hide();
        stamp.ShowStamped(Localize.GetLocalizedString("land_over"), at + PaintSeconds);
        line.FadeIn(at + PaintSeconds + 0.2f);
    }
}

/// <summary>Announces a completed map in the main menu.</summary>
public sealed class LandEnd : SharedPopup
{
    LandEndView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<LandEndView>(v => v.Build());
        view.Continue.Clicked += Back;
    }

    public void Open(int map, string starsWon, Action then)
    {
        // The last map has the index NumberMap - 1, because maps count from 0.
        view.Show(map, starsWon, Profile.GameManager.Instance.selectedHeroId, map == Modes.MapLevelManager.Instance.NumberMap - 1);
        // The jingle plays only if the popup reports that it opened.
        if (Open(then)) SoundManager.Instance.PlayJingle("victory");
    }
}

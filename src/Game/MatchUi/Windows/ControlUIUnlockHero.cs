/*
 * Presents a newly unlocked hero in a popup with name, description, stats and price.
 * ControlUIUnlockHero is the thin shell that handles sound, opening and closing, while
 * UnlockHeroView owns the widgets and fills them. Build has to run before Init, which can then be
 * called for one hero after another, because Show sets everything that depends on the hero again.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Introduces a hero whom a won stage has unlocked. If the player has left the match too early, it appears in the menu.</summary>
public sealed class ControlUIUnlockHero : SharedPopup
{
    UnlockHeroView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<UnlockHeroView>(v => v.Build());
        view.Ok.Clicked += Back;
    }

    /// <summary>
    /// The view is filled before Open, so the popup never appears with the previous hero.
    /// </summary>
    public void Init(int idHero)
    {
        view.Show(idHero);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        Open();
    }
}

public sealed class UnlockHeroView : PopupView
{
    /// <summary>
    /// The equipment level the figure wears in this popup. The stats shown beside it are those of
    /// level 0.
    /// </summary>
    const int ShownEquipmentLevel = 20;

    /// <summary>The same stats as in the window where heroes are created.</summary>
    static readonly string[] stats = ["attack_word", "defence_word", "health_word", "attack_speed_word", "move_speed_word"];

    /// <summary>
    /// Bar i belongs to stats[i] and takes value i of ToBars, so a new stat must be added at the
    /// same position in both.
    /// </summary>
    readonly Bar[] bars = new Bar[stats.Length];
    Label title = null!, info = null!, price = null!;
    Picture splash = null!;

    Figure skinPlayer = null!;

    public Button Ok { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(560, 392, Pigment.Vermilion, 792);
        Window.Title.SetTextKey("hero_met");
        // The splash is centred on (-140, 206), and subtracting its reach of 172 gives the corner.
        // The size 344 is twice the reach, so reach, offset and size must change together. The
        // negative x puts the centre left of the sheet, behind the hero.
        splash = Window.Put<Picture>("splash", new(-140 - 172, 206 - 172, 344, 344), p =>
        {
            p.Sprite = Paper.Splash(96, reach: 172, fingers: 19, Pigment.Gold);
            p.Fit = PictureFit.Native;
        });
        var place = Window.Put<Group>("hero", new(-150, 414, 0, 0));
        place.Object.Add<Shadow>(s => s.Width = 240);
        skinPlayer = place.Object.Add<Figure>(f => f.Size = 1.06f / MatchSize);
        title = Window.Put<Label>("name", new(40, 44, 480, 60), l => l.Style = new(46, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        info = Window.Put<Label>("info", new(56, 108, 448, 66), l =>
        {
            l.Style = new(20, Align: Align.Top, Wrap: true, ShrinkToFit: true);
            l.Pivot = default;
        });
        for (int i = 0; i < stats.Length; i++)
        {
            // The five rows start at 180, 209, 238, 267 and 296. The last label ends at 322, just
            // above the price at 328, so a sixth row would need more room.
            float y = 180 + i * 29;
            Window.Put<Label>(stats[i], new(100, y, 160, 26), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true)).SetTextKey(stats[i]);
            // Three lower than the label, which centres the 20 high bar on the 26 high text.
            bars[i] = Window.Put<Bar>(stats[i], new(268, y + 3, 220, 20), b => b.FollowSeconds = 0.4f);
        }
        price = Window.Put<Label>("price", new(56, 328, 448, 30), l => l.Style = new(20, Align: Align.Centre, ShrinkToFit: true));
        Ok = PutButton(PutRow("buttons"), Pigment.Gold);
        Ok.SetTextKey("hello_there");
        Window.FirstFocus = Ok;
        Window.HasClickDelay = true;
    }

    public void Show(int idHero)
    {
        var hero = ObjectDataManager.Instance.GetHero(idHero);
        title.Text = hero.Name;
        title.Colour = HeroPreview.ColourOf(idHero).Shade();
        info.Text = HudText.Of("hero_description_" + idHero);
        // A hero without an offer counts as price 0, and the price line then stays empty.
        int gem = ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Find(offer => offer.HeroId == idHero)?.Gem ?? 0;
        price.Text = gem > 0 ? HudText.Of("hero_comes_for", $":soul: {gem}") : "";
        ShowStats(idHero);
        HeroLook.Dress(skinPlayer, new DataPlayerInGamePlay { h = idHero, w = ShownEquipmentLevel, a = ShownEquipmentLevel });
        // The win clip plays once and the looping idle clip is queued behind it, so the order of
        // these two calls matters.
        skinPlayer.Play(0, "win", loop: false);
        skinPlayer.Add(0, "idle", loop: true);
        // Shrunk on each call, as the last showing left it at full size. It grows back once the
        // window has opened.
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(WindowAnimation.OpenTime).RealTime();
    }

    /// <summary>Shows the stats of a new hero, as in the window where heroes are created.</summary>
    void ShowStats(int idHero)
    {
        // Level 0 stands for a hero who has just been created. The result must hold at least as
        // many values as there are bars.
        var day = ObjectDataManager.Instance.GetHeroDataLevel(idHero, level: 0).ToBars();
        for (int i = 0; i < bars.Length; i++) { bars[i].Colour = HeroPreview.ColourOf(idHero); bars[i].Value = day[i]; }
    }
}

/*
 * Greets one hero by name, with a figure that plays its win animation in front of a golden splash.
 * Build creates the view and lets both OK and the close button go Back. Show relies on that view:
 * it fills in the hero first, then opens the popup and hands the caller's callback to Open.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Popup that welcomes a hero after the purchase.</summary>
sealed class HeroWelcomePopup : SharedPopup
{
    HeroWelcomeView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<HeroWelcomeView>(v => v.Build());
        view.Ok.Clicked += Back;
        view.Window.CloseButton.Clicked += Back;
    }

    /// <param name="closed">Runs when the popup is closed.</param>
    public void Show(int hero, Action closed)
    {
        view.Show(hero);
        Open(closed);
    }
}

sealed class HeroWelcomeView : MenuSheet
{
    const float Room = 400;

    Figure hero = null!;
    Picture splash = null!;
    Label name = null!, words = null!;

    public Button Ok { get; private set; } = null!;

    public void Build()
    {
        Build("hero_met", 480, 256, middle: 816);
        // The square is twice the reach of 200 and centred on (-190, 128), so the splash lies on
        // the same vertical axis as the hero, placed at x = -190.
        splash = Window.Put<Picture>("splash", new(-190 - 200, 128 - 200, 400, 400), p =>
        {
            p.Sprite = Paper.Splash(124, reach: 200, fingers: 21, Pigment.Gold, seed: 5);
            p.Fit = PictureFit.Native;
        });
        var place = Window.Put<Group>("hero", new(-190, 348, 0, 0));
        place.Object.Add<Shadow>(s => s.Width = 280);
        hero = place.Object.Add<Figure>(f => f.Size = 1.16f / MatchSize);
        name = Window.Put<Label>("name", new(40, 48, Room, 60), l => l.Style = new(46, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        words = Window.Put<Label>("words", new(40, 120, Room, 84), l => l.Style = new(20, Align: Align.Top, Wrap: true, ShrinkToFit: true));
        Ok = AddButton("hello_there", Pigment.Gold);
    }

    public void Show(int id)
    {
        SetTexts(() =>
        {
            // Set first, because the sentence below is formatted with name.Text.
            name.Text = HeroUi.NameOf(id);
            words.Text = UtilityGame.Format(Localize.GetLocalizedString("hero_joined"), name.Text);
        });
        name.Colour = HeroPreview.ColourOf(id).Shade();
        hero.DressAsHero(id);
        hero.Play(0, "win", loop: false);
        hero.Add(0, "idle", loop: true);
        // Shrunk again on each Show, so the splash bursts out every time, once the window's
        // opening time has passed.
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(WindowAnimation.OpenTime).RealTime();
    }
}

using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>A stage was won behind which a hero has waited: he comes forward and says who he is.</summary>
public sealed class ControlUIUnlockHero : PopupView
{
    const int Gear = 20;

    static readonly Colour[] pigments = [Pigment.Madder, Pigment.Gamboge, Pigment.Patina, Pigment.Woad, Pigment.Murex];

    Label title = null!, info = null!;
    Picture splash = null!;

    /// <summary>The hero himself.</summary>
    public Figure skinPlayer = null!;

    public void Build()
    {
        MakeSheet(560, 288, Pigment.Vermilion, 792);
        Window.Title.Says("hero_met");
        splash = Window.Put<Picture>("splash", new(-140 - 172, 164 - 172, 344, 344), p => (p.Sprite, p.Fit) = (Paper.Splash(96, 172, 19, Pigment.Gold), PictureFit.Native));
        var place = Window.Put<Group>("hero", new(-150, 372, 0, 0));
        place.Object.Add<Shadow>(s => s.Width = 240);
        skinPlayer = place.Object.Add<Figure>(f => f.Size = 1.06f / MatchSize);
        title = Window.Put<Label>("name", new(40, 44, 480, 60), l => l.Style = new(46, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        info = Window.Put<Label>("info", new(56, 116, 448, 110), l => (l.Style, l.Pivot) = (new(20, Align: Align.Top, Wrap: true, ShrinkToFit: true), default));
        var close = PutButton(PutRow("buttons"), Pigment.Gold);
        Write(close, HudText.Of("hello_there"));
        close.Clicked += Close;
        Window.FirstFocus = close;
    }

    public void Init(int idHero)
    {
        var hero = ObjectDataManager.Instance.GetHero(idHero);
        (title.Text, title.Colour, info.Text) = (hero.Name, pigments[Math.Clamp(idHero, 0, pigments.Length - 1)].Shade(), HudText.Of("hero_description_" + idHero));
        HeroLook.Dress(skinPlayer, new DataPlayerInGamePlay { h = idHero, w = Gear, a = Gear });
        skinPlayer.Set(0, "win", false);
        skinPlayer.Add(0, "idle", true);
        splash.Object.Scale = new(0.6f);
        Tween.Scale(splash.Object, 1, 0.16f).Delay(SheetMotion.OpenTime);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        Window.Open();
    }

    public void Close()
    {
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        Window.Close();
    }
}

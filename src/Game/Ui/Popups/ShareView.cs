/*
 * Shows a picture slightly tilted like a photo, above a text, an optional line about a reward, and
 * two buttons. Build creates the widgets and comes before Show, which sets the photo once but
 * hands the texts to the base class, so that a change of language rewrites them with the same
 * reward. The caller attaches the actions to Save and Share.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Shows a screenshot as a photo, with buttons to save and share it.</summary>
public sealed class ShareView : PopupView
{
    static readonly Vector2 photoSize = new(468, 280);

    Picture photo = null!;
    Label text = null!, rewardText = null!;

    public Button Save { get; private set; } = null!;
    public Button Share { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(640, 472, Pigment.Vermilion);
        photo = Window.Put<Picture>("photo", new(86, 50, photoSize.X, photoSize.Y), p =>
        {
            p.Fit = PictureFit.Native;
            p.Anchors = Edges.Top;
        });
        photo.Object.Angle = -2;
        text = PutText(480, 348);
        rewardText = Window.Put<Label>("earns", new(80, 384, 480, 28), l =>
        {
            l.Style = new(17, Colour: Pigment.Malachite.Shade(), Align: Align.Centre);
            l.Anchors = Edges.Bottom;
        });
        var row = PutRow("buttons");
        Save = PutButton(row, Pigment.Indigo);
        Share = PutButton(row, Pigment.Vermilion, "three-friends");
        Window.FirstFocus = Share;
    }

    public void Show(Screenshot? taken, int reward)
    {
        SetTexts(() => SetTexts(reward));
        // A blank photo of the same size takes the place of a missing screenshot, so the layout
        // stays the same.
        photo.Sprite = taken?.Print(photoSize.X, photoSize.Y) ?? Screenshot.Blank(photoSize.X, photoSize.Y);
        photo.SlideIn(new Vector2(0, -24), WindowAnimation.OpenTime, 0.16f);
    }

    void SetTexts(int reward)
    {
        Window.Title.Text = Localize.GetLocalizedString("worth_a_frame");
        text.Text = UtilityGame.NotiShareScreenshotMainmenu;
        rewardText.Object.Show(reward > 0);
        rewardText.Text = UtilityGame.Format(Localize.GetLocalizedString("first_photo_earns"), UtilityGame.SoulSymbol, reward);
        // The line about the reward takes 36 pixels, which are left out when it is hidden. With 26
        // pixels of text the height is 472 with a reward, and 436, rounded up to 440, without.
        Resize((reward > 0 ? 446 : 410) + text.FitHeight());
        Save.SetText(Localize.GetLocalizedString("keep_it"));
        Share.SetText(Localize.GetLocalizedString("show_friends"));
    }
}

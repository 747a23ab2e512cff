/*
 * Attaches a round "?" button to another button and, on a click, fills the shared info popup
 * before opening it.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Adds a small help button to a button that uses a shortcut.</summary>
static class ShortcutHelp
{
    const float Side = 34;

    /// <summary>
    /// An offset of -17, half of Side, centres the circle on the shortcut's upper left corner.
    /// </summary>
    public static void PutHelp(this Button shortcut, Func<string> about) => shortcut.Put<Button>("help", new(-Side / 2, -Side / 2, Side, Side), help =>
    {
        help.Shape = ButtonShape.Round;
        help.Colour = Pigment.Plum;
        help.Anchors = Edges.UpperLeft;
        help.Put<Label>("sign", new(0, 0, Side, Side - 1), l =>
        {
            l.Text = "?";
            l.Style = new(20, Face.Display, Pigment.White, Align: Align.Centre);
        });
        help.Clicked += () =>
        {
            // Calling about here gives the text as of this click.
            PopupManager.Instance.UpdateInfo(UtilityGame.NotificationSkipBattleInfo, about(), 0);
            PopupManager.Instance.OpenInfo();
        };
    });
}

using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Positions of the action buttons at the lower edge of the screen: first attack, jump and dash, then the skills.</summary>
public static class ActionButtonLayout
{
    const int ActionCount = 3, ButtonCount = 7;
    const float Side = 58, Step = 72, GroupGap = 26, Top = 637, Padding = 20;
    const float Width = (ButtonCount - 1) * Step + GroupGap + Side, Left = (Screen.MinWidth - Width) / 2;

    public static Box Place(int index) => new(Left + index * Step + (index < ActionCount ? 0 : GroupGap), Top, Side, Side);

    /// <summary>The ground behind the buttons. It extends below the screen.</summary>
    public static Box Ledge => new(Left - Padding, Top + Side / 2, Width + 2 * Padding, Screen.MinHeight - Top);

    /// <summary>The stick lies beside the buttons, so that the mouse has a short way.</summary>
    public static Box Stick => new(Left - Padding - 184, Top + 10, 156, 48);
}

using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Positions of the action buttons at the lower edge of the screen: first attack, jump and dash, then the skills.</summary>
public static class ActionButtonLayout
{
    const int Hands = 3, All = 7;
    const float Side = 58, Step = 72, Apart = 26, Top = 637, Air = 20;
    const float Width = (All - 1) * Step + Apart + Side, Left = (Screen.LeastWidth - Width) / 2;

    public static Box Place(int index) => new(Left + index * Step + (index < Hands ? 0 : Apart), Top, Side, Side);

    /// <summary>The ground behind the buttons. It extends below the screen.</summary>
    public static Box Ledge => new(Left - Air, Top + Side / 2, Width + 2 * Air, Screen.LeastHeight - Top);

    /// <summary>The stick lies beside the buttons, so that the mouse has a short way.</summary>
    public static Box Stick => new(Left - Air - 184, Top + 10, 156, 48);
}

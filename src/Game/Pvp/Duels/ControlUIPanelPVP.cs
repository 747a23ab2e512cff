using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>The view in front in the window of duels.</summary>
public enum TypePVPPopup { Leaderboard, Finding, Vs, UnlockBet, Shop, Package }

/// <summary>Switches between the views of the window: the leaderboard, the rival, and the gate that covers both.</summary>
public sealed class ControlUIPanelPVP(SceneObject leaderBoard, SceneObject vs, SceneObject findEnemy)
{
    TypePVPPopup coveredView;

    public TypePVPPopup typePopup { get; private set; }

    public void EnableLeaderBoard() => Enable(leaderBoard, TypePVPPopup.Leaderboard);
    public void DisableLeaderBoard() => leaderBoard.Hide();
    public void EnableVs() => Enable(vs, TypePVPPopup.Vs);
    public void DisableVs() => vs.Hide();

    public void EnableFindEnemy()
    {
        coveredView = typePopup == TypePVPPopup.Finding ? coveredView : typePopup;
        typePopup = TypePVPPopup.Finding;
        findEnemy.Show();
    }

    /// <summary>Hides the gate. The view behind it is in front again, unless another one was opened meanwhile.</summary>
    public void DisableFindEnemy()
    {
        findEnemy.Hide();
        if (typePopup == TypePVPPopup.Finding) typePopup = coveredView;
    }

    void Enable(SceneObject view, TypePVPPopup type)
    {
        typePopup = type;
        view.Show();
    }
}

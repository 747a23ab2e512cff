using Krelo.Engine;

namespace Krelo.Pvp;

/// <summary>What is in front in the house of duels.</summary>
public enum TypePVPPopup { Leaderboard, Finding, Vs, UnlockBet, Shop, Package }

/// <summary>The three rooms of the house of duels: the list, the rival, and the gate before both.</summary>
public sealed class ControlUIPanelPVP(SceneObject leaderBoard, SceneObject vs, SceneObject findEnemy)
{
    TypePVPPopup behind;

    public TypePVPPopup typePopup { get; private set; }

    public void EnableLeaderBoard() => Enable(leaderBoard, TypePVPPopup.Leaderboard);
    public void DisableLeaderBoard() => leaderBoard.Hide();
    public void EnableVs() => Enable(vs, TypePVPPopup.Vs);
    public void DisableVs() => vs.Hide();

    public void EnableFindEnemy()
    {
        (behind, typePopup) = (typePopup == TypePVPPopup.Finding ? behind : typePopup, TypePVPPopup.Finding);
        findEnemy.Show();
    }

    /// <summary>What was behind the gate is in front again, unless something else has come.</summary>
    public void DisableFindEnemy()
    {
        findEnemy.Hide();
        if (typePopup == TypePVPPopup.Finding) typePopup = behind;
    }

    void Enable(SceneObject room, TypePVPPopup type)
    {
        typePopup = type;
        room.Show();
    }
}

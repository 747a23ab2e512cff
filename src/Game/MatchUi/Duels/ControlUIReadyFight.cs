using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>Plays the introduction of a duel.</summary>
public sealed class ControlUIReadyFight : Component
{
    const float MusicDelay = 1.8f;

    DuelReady banner = null!;

    /// <summary>Called once, when the introduction is over.</summary>
    public Action? onFinishAnim;

    protected override void OnCreate()
    {
        banner = Object.Put<DuelReady>("ready", new(0, 0, Screen.MinWidth, Screen.MinHeight), r => r.Anchors = Edges.All);
        banner.Build();
    }

    public void PlayReadyFight()
    {
        if (ManagerModeBase.Instance is not ManagerPVPMode duel) return;
        SoundManager.Instance.SetMinVolume();
        banner.Play(duel.namePlayer, duel.dataHero.h, duel.nameEnemy, duel.dataEnemy.h, () => ManagerStateCamera.Instance?.AttackShake(), () =>
        {
            var done = onFinishAnim;
            onFinishAnim = null;
            done?.Invoke();
        });
        this.StartDelayMethod(MusicDelay, EnableAudioBG);
    }

    /// <summary>Starts the music of the duel, with the volume that was lowered for the introduction.</summary>
    public void EnableAudioBG()
    {
        SoundManager.Instance.SetCurrentVolume();
        SoundManager.Instance.RestartMusic();
    }
}

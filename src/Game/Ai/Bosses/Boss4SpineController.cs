/*
 * Connects the animation of boss 4 with its fight, while the attack AI is left empty. Clip events
 * arrive in HandleEvent, which plays matching sounds and uses the track number to find the head
 * whose breath or stars are meant.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Does nothing: <see cref="Boss4Controller"/> itself decides about the attacks.</summary>
public sealed class Boss4AI : EnemyAIMain
{
    protected override void InitTimeShow() { }
    protected override void OnLateUpdate() { }
}

/// <summary>Plays the clips of the body of boss 4. The heads play their own.</summary>
public sealed class Boss4SpineController(BaseCharacterController control, SpineView? view) : EnemySpineController(control, view)
{
    const int BodyTracks = 5;

    Boss4Controller boss => (Boss4Controller)control;

    protected override void EndAnimation(TrackEntry entry)
    {
        // Clips on higher tracks end without reaching the base handling, so they can't end an
        // action of the body.
        if (entry.Track <= BodyTracks) base.EndAnimation(entry);
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        base.HandleEvent(entry, name);
        // Names and clips pair up by index; surplus entries in the longer array are ignored.
        for (int i = 0; i < boss.e_sound.Length && i < boss.clips.Length; i++)
            if (boss.e_sound[i] == name) boss.enemySoundController?.PlayAudioFileSpecial(boss.clips[i], loop: false);
        if (name == "breath") boss.BreathOf(entry.Track)?.Blow();
        else if (name == "knock") boss.ShowStars(entry.Track);
        else if (name == "breath_end") boss.BreathOf(entry.Track)?.End();
    }
}

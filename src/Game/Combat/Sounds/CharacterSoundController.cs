namespace Krelo.Combat;

/// <summary>Sounds of a character. If there are several for the same occasion, a random one is played.</summary>
public class CharacterSoundController : SoundController
{
    const string Voice = "voice_";

    public string? s_begin, s_die;
    public string[] s_gethurt = [], s_damge = [], s_damge_crit = [];
    /// <summary>Pitch factor of the voice: 1.06 is a semitone higher.</summary>
    public float s_pitch = 1;

    /// <summary>Finds the sounds that clip events name, such as "hear_bite".</summary>
    public readonly ClipEventNames moments = new("hear_");

    protected override float PitchOf(string clip) => clip.StartsWith(Voice, StringComparison.Ordinal) ? s_pitch : 1;

    /// <summary>Plays a loop on the common channel, and any other sound once.</summary>
    public void PlayAudioFileGeneral(string? clip, bool loop)
    {
        if (loop) PlayAudioCommonFile(clip, loop: true); else PlayAudioOneShotFile(clip);
    }

    /// <summary>Plays a loop on the character's own channel, and any other sound once.</summary>
    public void PlayAudioFileSpecial(string? clip, bool loop)
    {
        if (loop) PlayAudioFile(clip, loop: true); else PlayAudioOneShotFile(clip);
    }

    protected void PlayOneOf(string[] clips, float volume = 1)
    {
        if (clips.Length > 0) PlayOnce(clips.Length == 1 ? clips[0] : clips[RandNumber.Random(0, clips.Length)], volume);
    }

    public void PlayShow() => PlayAudioOneShotFile(s_begin);
    public void PlayDie() => PlayAudioOneShotFile(s_die);
    public void PlayGetHurt() => PlayOneOf(s_gethurt);
    /// <summary>Plays the sound of a normal hit on a target.</summary>
    public void PlayDamage() => PlayOneOf(s_damge);
    public void PlayCritDamage() => PlayOneOf(s_damge_crit);
}

/// <summary>Sounds of a hero.</summary>
public class PlayerSoundController : CharacterSoundController
{
    /// <summary>Volume beside the sound of the attack that shakes the ground.</summary>
    const float QuakeVolume = 0.6f;

    public string[] s_dash = [], s_run = [], s_jump = [], s_land = [], s_quake = [], s_gethurt_crit = [];

    public void PlayLand() => PlayOneOf(s_land);
    /// <summary>Plays the sound of the ground shaking.</summary>
    public void PlayQuake() => PlayOneOf(s_quake, QuakeVolume);
    public void PlayGetHurtCrit() => PlayOneOf(s_gethurt_crit);
    public void PlayDash() => PlayOneOf(s_dash);
    public void PlayRun() => PlayOneOf(s_run);
    public void PlayJump() => PlayOneOf(s_jump);
}

/// <summary>The sounds of a sword hero.</summary>
public sealed class SlashSoundController : PlayerSoundController;

/// <summary>The sounds of the magic hero.</summary>
public sealed class MageSoundController : PlayerSoundController;

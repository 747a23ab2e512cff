using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    static Settings Stored => Stage.Current.Service<Settings>();

    public static void SaveSoundBGM(float level) => Stored.SetFloat(SoundBgm, level);
    public static float GetSoundBGM(float otherwise) => Stored.GetFloat(SoundBgm, otherwise);
    public static void SaveSoundSE(float level) => Stored.SetFloat(SoundSe, level);
    public static float GetSoundSE(float otherwise) => Stored.GetFloat(SoundSe, otherwise);

    /// <summary>Stores that the player has rated the game, which disables the rating prompt.</summary>
    public static void RatingGame() => Stored.SetInt(RatedGame, TRUE);
}

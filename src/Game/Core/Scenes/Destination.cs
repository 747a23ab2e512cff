using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What the loading scene shows about the destination.</summary>
/// <param name="Land">Folder name in content/art/lands.</param>
/// <param name="Line">Small text above the name, such as "Pressed Woods 2-8".</param>
/// <param name="Hero">The hero who is shown, 0 to 4; null for the current hero.</param>
public sealed record Destination(string Land, string Name, string Line = "", int? Hero = null)
{
    public TimeOfDay TimeOfDay { get; init; }

    /// <summary>Hides the gameplay tip, because this is the player's first match.</summary>
    public bool HidesTip { get; init; }

    /// <summary>The default for a scene, used if <see cref="SceneManager.Destination"/> isn't set.</summary>
    public static Destination Default(NameScene scene) => scene switch
    {
        NameScene.gameplayServivalMode => new("paperwhite", Text("unlock_survival")),
        NameScene.gameplayTrickGameMode => new("lantern-theatre", Text("unlock_trick_mode")),
        NameScene.gameplayPVPMode => new("duel-screen", Text("unlock_pvp")),
        NameScene.SelectCharacter => new("title", Text("heroes_word")),
        _ => new("title", Text("back_home")),
    };
}

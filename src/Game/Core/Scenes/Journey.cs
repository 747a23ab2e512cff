namespace Krelo.Core;

/// <summary>Where the player is going, as the loading scene shows it.</summary>
/// <param name="Land">A folder of content/art/lands.</param>
/// <param name="Line">Small, above the name: "Pressed Woods 2-8".</param>
/// <param name="Hero">Who runs there, 0 to 4, if it isn't the hero who plays.</param>
public sealed record Journey(string Land, string Name, string Line = "", int? Hero = null)
{
    /// <summary>It is evening there.</summary>
    public bool IsLate { get; init; }

    /// <summary>No word of advice: the player is here for the first time.</summary>
    public bool IsFirst { get; init; }

    /// <summary>The way to a scene of which nobody said more.</summary>
    public static Journey To(NameScene scene) => scene switch
    {
        NameScene.gameplayServivalMode => new("paperwhite", Text("unlock_survival")),
        NameScene.gameplayTrickGameMode => new("lantern-theatre", Text("unlock_trick_mode")),
        NameScene.gameplayPVPMode => new("duel-screen", Text("unlock_pvp")),
        _ => new("title", Text("back_home")),
    };
}

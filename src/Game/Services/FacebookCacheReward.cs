using Krelo.Data;

namespace Krelo.Services;

/// <summary>What a player did for the game among his friends.</summary>
public enum TypeFacebookAction { Like, Share, Invite, JoinGroup }

/// <summary>A present that waits for the player to come back from a page.</summary>
public sealed class FacebookCacheReward
{
    /// <summary>The text of the thanks, with places for the coin and the amount.</summary>
    public string notification = "";
    public FacebookReward facebookReward = new();
    public TypeFacebookAction typeFacebookAction;
}

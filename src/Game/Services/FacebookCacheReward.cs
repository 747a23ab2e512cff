using Krelo.Data;

namespace Krelo.Services;

/// <summary>Social actions that are rewarded.</summary>
public enum TypeFacebookAction { Like, Share, Invite, JoinGroup }

/// <summary>A reward that is given when the player returns from a web page.</summary>
public sealed class FacebookCacheReward
{
    /// <summary>Message for the player, with placeholders for the currency and the amount.</summary>
    public string notification = "";
    public FacebookReward facebookReward = new();
    public TypeFacebookAction typeFacebookAction;
}

using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Limits how many turns can be bought per day.</summary>
static class MoreTurns
{
    /// <summary>Tells the player that he can't buy more turns: either the next membership tier allows it, or he has to wait until tomorrow.</summary>
    public static void Refuse(TypePremiumUser tier) => PopupManager.Instance.OpenNotification(tier < TypePremiumUser.BigBoss
        ? UtilityGame.Format(Localize.GetLocalizedString("you_need_premium_member"), UtilityGame.GetMemberStringAndColor(tier + 1))
        : Localize.GetLocalizedString("you_have_no_turn"));
}

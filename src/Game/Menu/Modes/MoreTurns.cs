using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Nobody may buy turns without end.</summary>
static class MoreTurns
{
    /// <summary>Patrons of a higher tier may buy more; the highest have to wait for tomorrow.</summary>
    public static void Refuse(TypePremiumUser tier) => PopupManager.Instance.OpenNotification(tier < TypePremiumUser.BigBoss
        ? UtilityGame.Format(Localize.GetLocalizedString("you_need_premium_member"), UtilityGame.GetMemberStringAndColor(tier + 1))
        : Localize.GetLocalizedString("you_have_no_turn"));
}

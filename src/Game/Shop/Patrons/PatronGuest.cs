using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Gives the player what his tier brings, at every visit of the menu and on every new day. The sign under his name says that something is new.</summary>
sealed class PatronGuest : MenuGuest
{
    static GameManager Hub => GameManager.Instance;

    public override void Enter()
    {
        Hub.TrySetPremiumUser();
        Look();
    }

    public override void TimeKnown(DateTime now) => Hub.TrySetPremiumUser();       // the day's gift needs the time

    public override void Look() => Street.Dot(TypeWindowInMainMenu.PremiumUser, Hub is { isFirstGame: true, isNewPremiumUser: true } ? -1 : 0);
}

using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Pays the daily pocket money when the player visits the main menu.</summary>
sealed class PocketMenuModule : MenuModule
{
    public override void OnTimeKnown(DateTime now) => (Stage.Current.ServiceOrNull<IStoreFront>() as PocketMoneyStore)?.PayAllowance(now);
}

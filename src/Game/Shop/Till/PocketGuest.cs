using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Sees who comes by, and on which day.</summary>
sealed class PocketGuest : MenuGuest
{
    public override void TimeKnown(DateTime now) => (Stage.Current.Known<IStoreFront>() as PaintedTill)?.Come(now);
}

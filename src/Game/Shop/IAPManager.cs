/*
 * A singleton manager that sets its class name on creation.
 */
namespace Krelo.Shop;

/// <summary>Buys things for money.</summary>
public sealed class IAPManager : SingletonMonoDontDestroy<IAPManager>
{
    protected override void OnCreate() => className = nameof(IAPManager);

    public void Init() { }
}

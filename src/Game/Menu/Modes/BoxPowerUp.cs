using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Menu;

/// <summary>Selects the power-ups for the next match. Several can be selected, and one is described.</summary>
public sealed class BoxPowerUp
{
    readonly DumplingBox box;
    readonly int[] prices = new int[DumplingBox.Kinds];
    readonly bool[] isActive = new bool[DumplingBox.Kinds];
    int described = -1, progress;

    /// <summary>Raised when there are too few souls to buy a power-up, with its price.</summary>
    public event Action<int>? onLackResource;

    static MapLevelManager Maps => MapLevelManager.Instance;

    public BoxPowerUp(DumplingBox box)
    {
        this.box = box;
        box.Picked += SelectPowerUp;
        box.BuyWanted += BuyPowerUp;
    }

    /// <param name="id">Number of stages that the player has reached. Effect and price of the power-ups depend on it.</param>
    public void UpdateInfoListPowerUp(int id)
    {
        // the first one is described, but none is selected
        progress = id;
        described = 0;
        for (int i = 0; i < DumplingBox.Kinds; i++) { prices[i] = ObjectDataManager.Instance.GetPricePowerUp(id, i); isActive[i] = false; }
        Show();
    }

    /// <summary>Returns which power-ups are selected, in the order of the table.</summary>
    public bool[] GetListPowerUp() => [.. isActive];

    public void SelectPowerUp(int index)
    {
        bool has = Maps.GetTotalPowerUp(index) > 0;
        if (index == described && (isActive[index] || !has)) { described = -1; isActive[index] = false; }
        else { described = index; isActive[index] = has || isActive[index]; }
        Show();
    }

    /// <summary>Buys a power-up and selects it.</summary>
    public void BuyPowerUp(int index)
    {
        int owned = Maps.GetTotalPowerUp(index);
        if (owned >= Maps.MaxItemsPowerUp) return;
        if (!Shortage.CanPay(TypeResourcesValue.Soul, prices[index]))
        {
            onLackResource?.Invoke(prices[index]);
            return;
        }
        ResourcesUtil.Instance.AddResource(TypeResources.PowerUp, index, 1, save: false);
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, prices[index], save: true);
        Stage.Current.Service<Sound>().PlayOnce("pickup_potion");
        described = index;
        isActive[index] = true;
        Show();
    }

    public void Show()
    {
        for (int i = 0; i < DumplingBox.Kinds; i++)
        {
            int owned = Maps.GetTotalPowerUp(i);
            box.Show(i, owned, prices[i], owned >= Maps.MaxItemsPowerUp, isActive[i]);
        }
        box.Describe(described, described < 0 ? "" : TextOf(described));
    }

    string TextOf(int index)
    {
        var key = "bonus_" + UtilityGame.listNamePowerUp[index].ToLowerInvariant().Trim().Replace(' ', '_');
        return "+"
            + UtilityGame.Format(Localize.GetLocalizedString(key), (int)MathF.Round(ObjectDataManager.Instance.GetPercentPowerUp(progress, index) * 100));
    }
}

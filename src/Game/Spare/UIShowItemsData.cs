using Krelo.Ui;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Fills the <see cref="RewardRow"/> on the same object with rewards, for display only.</summary>
public sealed class UIShowItemsData : Component
{
    RewardRow row = null!;
    List<Item> items = [];

    /// <summary>Called after each cell was filled, with the cell and its index.</summary>
    public Action<RewardCell, int>? actionFill;

    protected override void OnCreate()
    {
        row = Get<RewardRow>() ?? throw new InvalidOperationException($"{Object.Name} has no row to fill.");
        row.Picked += index => ItemGiftCode.ShowDetails(items[index]);
    }

    public void GenerateItems(ItemGroup data)
    {
        items = [.. data.allItem];
        row.Fill([.. items.Select(Reward.Of)]);
        for (int i = 0; i < items.Count; i++) actionFill?.Invoke(row.Cells[i], i);
    }
}

namespace Krelo.Profile;

/// <summary>Parameter of <see cref="EventID.ChooseItem"/>: the player selects some of these inventory items.</summary>
public sealed class DataChooseItem
{
    /// <summary>Maximum number of selected items.</summary>
    public int numberChoose;
    /// <summary>Whether the window below stays open.</summary>
    public bool isKeepParent;
    public List<ItemAccessories> items = [];
    /// <summary>Initially selected items.</summary>
    public List<ItemAccessories> currentChoose = [];
    public List<ItemAccessories> cannotChoose = [];
    /// <summary>Called with the selected items.</summary>
    public Action<List<ItemAccessories>>? actionChoose;

    public void PreProcess()
    {
        CheckCurrentChooseAndEquipped();
        Sort();
    }

    /// <summary>Excludes charms that any hero wears.</summary>
    public void CheckCurrentChooseAndEquipped()
    {
        foreach (var hero in GameManager.Instance.dataPlayerCreated.listPlayerCreated)
            foreach (int worn in hero.IdAccessory)
                if (worn >= 0 && ResourcesUtil.Instance.GetItemByIdOnInventory(TypeResources.Accessory, worn) is { } charm && !cannotChoose.Contains(charm))
                    cannotChoose.Add(charm);
    }

    /// <summary>Sorts selectable items first, the least valuable of them at the top.</summary>
    public void Sort() =>
        items = [.. items.OrderBy(item => cannotChoose.Contains(item) && !currentChoose.Contains(item))
            .ThenBy(item => item.level)
            .ThenByDescending(item => item.idItem)];
}

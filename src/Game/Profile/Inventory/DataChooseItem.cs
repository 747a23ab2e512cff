namespace Krelo.Profile;

/// <summary>Goes with <see cref="EventID.ChooseItem"/>: some things of the bag are to be picked out of these.</summary>
public sealed class DataChooseItem
{
    /// <summary>The most that can be picked.</summary>
    public int numberChoose;
    /// <summary>Keeps the window below open.</summary>
    public bool isKeepParent;
    public List<ItemAccessories> items = [];
    /// <summary>Picked already.</summary>
    public List<ItemAccessories> currentChoose = [];
    public List<ItemAccessories> cannotChoose = [];
    /// <summary>Told what was picked.</summary>
    public Action<List<ItemAccessories>>? actionChoose;

    public void PreProcess()
    {
        CheckCurrentChooseAndEquipped();
        Sort();
    }

    /// <summary>What any hero wears stays with him.</summary>
    public void CheckCurrentChooseAndEquipped()
    {
        foreach (var hero in GameManager.Instance.dataPlayerCreated.listPlayerCreated)
            foreach (int worn in hero.IdAccessory)
                if (worn >= 0 && ResourcesUtil.Instance.GetItemByIdOnInventory(TypeResources.Accessory, worn) is { } charm && !cannotChoose.Contains(charm))
                    cannotChoose.Add(charm);
    }

    /// <summary>First what can be picked, and of that the least precious.</summary>
    public void Sort() =>
        items = [.. items.OrderBy(item => cannotChoose.Contains(item) && !currentChoose.Contains(item))
            .ThenBy(item => item.level)
            .ThenByDescending(item => item.idItem)];
}

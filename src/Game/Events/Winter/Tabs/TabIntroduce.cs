using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Events;

/// <summary>Start page of the winter event, with a button that leads to the shop.</summary>
sealed class TabSummary(ControlUIEventNoel window) : EventTab<WinterStartPage>
{
    protected override void Init(WinterStartPage page) => page.Shop.Clicked += () => window.Focus(UiTabNoel.Shop);
    protected override void InitData(WinterStartPage page) { }
}

/// <summary>Page that presents the prizes of the winter event: costumes from the wheel, items from the chest.</summary>
sealed class TabIntroduce(ControlUIEventNoel window) : EventTab<WinterPrizesPage>
{
    const int SnowCostume = 9;
    static readonly (TypeResources Kind, int Id)[] things = [(TypeResources.Accessory, 52), (TypeResources.Materials, 10), (TypeResources.Materials, 11),
        (TypeResources.Materials, 12)];

    protected override void Init(WinterPrizesPage page)
    {
        page.Picked += gift => window.Focus(gift < UtilityGame.MAX_HERO ? UiTabNoel.Spin : UiTabNoel.Chest);
        for (int hero = 0; hero < UtilityGame.MAX_HERO; hero++)
            page.ShowCostume(hero, UtilityGame.MAX_HERO, hero, SnowCostume, ObjectDataManager.Instance.GetSkinData(hero, SnowCostume)?.SkinName ?? "");
        for (int i = 0; i < things.Length; i++)
            page.ShowThing(UtilityGame.MAX_HERO + i, i, things.Length, Reward.Of(new Item(things[i].Kind, things[i].Id, 1)) with { Amount = "" },
                AccessoriesHelper.GetItemData(things[i].Kind, things[i].Id)!.GetDescription());
    }

    protected override void InitData(WinterPrizesPage page) { }
}

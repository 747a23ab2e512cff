using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Lets the player choose items from a list, for example for an event that exchanges them.</summary>
public sealed class ControlUIChooseItem : AnimatorPanel
{
    readonly List<ItemAccessories> allItemChoose = [], cannotChoose = [];
    ChooserView view = null!;
    DataChooseItem asked = new();

    protected override void OnCreate()
    {
        view = Object.Add<ChooserView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Things.Fill = Fill;
        view.Things.Picked += index => { if (index < asked.items.Count) ChooseItem(asked.items[index]); };
        view.Fill.Clicked += QuickFill;
        view.Confirm.Clicked += ConfirmOnClick;
    }

    public void Open(DataChooseItem data)
    {
        data.PreProcess();
        asked = data;
        allItemChoose.Clear();
        allItemChoose.AddRange(data.currentChoose);
        cannotChoose.Clear();
        cannotChoose.AddRange(data.cannotChoose);
        if (data.isKeepParent) Controller?.OpenPopupAndKeepParent(windowType);
        else Controller?.OpenPopupAndCloseParent(windowType);
        view.Things.Count = data.items.Count;
        view.Things.ScrollToStart();
        ShowCount();
    }

    public bool IsCanChoose(ItemAccessories item) => allItemChoose.Contains(item) || !cannotChoose.Contains(item);

    void Fill(InventoryCell cell, int index)
    {
        var item = asked.items[index];
        bool can = IsCanChoose(item);
        var thing = ItemDisplays.Of(item);
        cell.Show(can ? thing : thing with { WhyNot = Wearing.DescribeWearer(item) });
        cell.IsTicked = can ? allItemChoose.Contains(item) : null;
    }

    /// <summary>Ticks an item or removes its tick. Removing the tick also lifts an earlier restriction on the item.</summary>
    public void ChooseItem(ItemAccessories item)
    {
        if (!IsCanChoose(item)) return;
        if (allItemChoose.Remove(item)) cannotChoose.Remove(item);
        else if (allItemChoose.Count < asked.numberChoose) allItemChoose.Add(item);
        ShowCount();
    }

    /// <summary>Ticks the first selectable items. The list is sorted by how dispensable the items are.</summary>
    public void QuickFill()
    {
        cannotChoose.RemoveAll(allItemChoose.Contains);
        allItemChoose.Clear();
        allItemChoose.AddRange(asked.items.Take(asked.numberChoose).Where(IsCanChoose));
        ShowCount();
    }

    void ShowCount()
    {
        view.Things.Refresh();
        view.Show(allItemChoose.Count, asked.numberChoose, asked.items.Count == 0 ? CharmUi.Text("you_dont_have_enough", CharmUi.Text("item_word")) : "");
    }

    public void ConfirmOnClick()
    {
        var chosen = allItemChoose.ToList();
        Close();
        asked.actionChoose?.Invoke(chosen);
    }
}

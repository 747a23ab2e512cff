/*
 * Shows the items of a request and returns the ticked ones through its callback. Open copies the
 * request's ticks and restrictions into two working lists, which ChooseItem and QuickFill then
 * change. Both end in ShowCount, which redraws the cells through Fill and updates the counter.
 * ConfirmOnClick closes the panel and hands over the result.
 */
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Lets the player choose items from a list, for example for an event that exchanges them.</summary>
public sealed class ControlUIChooseItem : AnimatorPanel
{
    /// <summary>
    /// Ticked items, and items that may not be ticked. An item can be in both; IsCanChoose then
    /// lets the tick win.
    /// </summary>
    readonly List<ItemAccessories> allItemChoose = [], cannotChoose = [];
    ChooserView view = null!;
    DataChooseItem request = new();

    protected override void OnCreate()
    {
        view = Object.Add<ChooserView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Items.Fill = Fill;
        // Picks beyond the last item are ignored.
        view.Items.Picked += index => { if (index < request.items.Count) ChooseItem(request.items[index]); };
        view.Fill.Clicked += QuickFill;
        view.Confirm.Clicked += ConfirmOnClick;
    }

    public void Open(DataChooseItem data)
    {
        // Runs before anything is read from the request here.
        data.PreProcess();
        request = data;
        allItemChoose.Clear();
        allItemChoose.AddRange(data.currentChoose);
        cannotChoose.Clear();
        cannotChoose.AddRange(data.cannotChoose);
        if (data.isKeepParent) Controller?.OpenPopupAndKeepParent(windowType);
        else Controller?.OpenPopupAndCloseParent(windowType);
        view.Items.Count = data.items.Count;
        view.Items.ScrollToStart();
        ShowCount();
    }

    /// <summary>
    /// A ticked item stays selectable even if it is restricted, so that its tick can be removed.
    /// </summary>
    public bool IsCanChoose(ItemAccessories item) => allItemChoose.Contains(item) || !cannotChoose.Contains(item);

    void Fill(InventoryCell cell, int index)
    {
        var item = request.items[index];
        bool can = IsCanChoose(item);
        var thing = ItemDisplays.Of(item);
        // A restricted item shows who wears it as the reason, and its tick state is null rather
        // than false.
        cell.Show(can ? thing : thing with { WhyNot = Wearing.DescribeWearer(item) });
        cell.IsTicked = can ? allItemChoose.Contains(item) : null;
    }

    /// <summary>Ticks an item or removes its tick. Removing the tick also lifts an earlier restriction on the item.</summary>
    public void ChooseItem(ItemAccessories item)
    {
        if (!IsCanChoose(item)) return;
        // At the limit a further tick is ignored: with numberChoose 3 and three ticks, a fourth
        // item changes nothing until one is removed.
        if (allItemChoose.Remove(item)) cannotChoose.Remove(item);
        else if (allItemChoose.Count < request.numberChoose) allItemChoose.Add(item);
        ShowCount();
    }

    /// <summary>Ticks the first selectable items. The list is sorted by how dispensable the items are.</summary>
    public void QuickFill()
    {
        // Must come before the ticks are cleared. A ticked item that is also restricted is
        // selectable only through its tick and would be refused below.
        cannotChoose.RemoveAll(allItemChoose.Contains);
        allItemChoose.Clear();
        allItemChoose.AddRange(request.items.Take(request.numberChoose).Where(IsCanChoose));
        ShowCount();
    }

    void ShowCount()
    {
        view.Items.Refresh();
        view.Show(allItemChoose.Count, request.numberChoose, request.items.Count == 0 ? CharmUi.Text("you_dont_have_enough", CharmUi.Text("item_word")) : "");
    }

    public void ConfirmOnClick()
    {
        // The callback gets its own list, so the next Open, which clears allItemChoose, can't
        // empty it. Closing comes first, so the callback runs after the panel was told to close.
        var chosen = allItemChoose.ToList();
        Close();
        request.actionChoose?.Invoke(chosen);
    }
}

using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Window that shows the content of an opened box. The content is already in the inventory, so closing the game loses nothing.</summary>
public sealed class ControlUIOpenChest : AnimatorPanel
{
    BoxOpeningView view = null!;

    /// <summary>False during the animation. The back button then skips the animation instead.</summary>
    public override bool CanClose => view.IsDone;
    public override void ProcessBackButton() => view.Skip();

    protected override void OnCreate()
    {
        view = Object.Add<BoxOpeningView>(v => v.Build());
        view.Take.Clicked += Close;
    }

    public void OpenChest(OpenBoxData data)
    {
        Controller?.OpenPopupAndKeepParent(windowType);
        view.Open(TabUiChest.DrawingOf(data.dataChest), CharmUi.Text(data.dataChest.name),
            [.. data.inside.Select(item =>
                Reward.Of(item) is var look && item.type == TypeResources.Materials ? look with { Amount = "x" + item.value } : look)]);
    }
}

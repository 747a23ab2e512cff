using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Shows what came out of a box. It lies in the bag already: nothing is lost, whatever happens to this window.</summary>
public sealed class ControlUIOpenChest : AnimatorPanel
{
    BoxOpeningView view = null!;

    /// <summary>Whoever wants to leave early first sees everything at once.</summary>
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
        view.Open(TabUiChest.DrawingOf(data.dataChest), Props.Text(data.dataChest.name),
            [.. data.inside.Select(item =>
                Reward.Of(item) is var look && item.type == TypeResources.Materials ? look with { Amount = "x" + item.value } : look)]);
    }
}

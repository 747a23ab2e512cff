namespace Krelo.Ui;

/// <summary>Where boxes are opened with their keys, whoever offers them: <c>BoxDesk.Instance.Open(3, false)</c>.</summary>
public class BoxDesk
{
    public static BoxDesk Instance => Engine.Stage.Current.Service<BoxDesk>();

    /// <summary>Opens one box or ten and shows what was inside. Without keys or room in the bag nothing is opened.</summary>
    public virtual void Open(int box, bool isMulti) { }
}

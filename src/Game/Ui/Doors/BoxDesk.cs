namespace Krelo.Ui;

/// <summary>Opens crates with their keys, from any module: <c>BoxDesk.Instance.Open(3, false)</c>. The module of the crates replaces this service.</summary>
public class BoxDesk
{
    public static BoxDesk Instance => Engine.Stage.Current.Service<BoxDesk>();

    /// <summary>Opens one crate or ten and shows the contents. Opens nothing if keys or inventory slots are missing.</summary>
    public virtual void Open(int box, bool isMulti) { }
}

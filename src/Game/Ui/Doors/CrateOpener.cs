namespace Krelo.Ui;

/// <summary>Opens crates with their keys, from any module: <c>CrateOpener.Instance.Open(3, false)</c>. The module of the
/// crates replaces this service.</summary>
public class CrateOpener
{
    public static CrateOpener Instance => Engine.Stage.Current.Service<CrateOpener>();

    /// <summary>Opens one crate or ten and shows the contents. Opens nothing if keys or inventory slots are missing.</summary>
    public virtual void Open(int box, bool isMulti) { }
}

namespace Krelo.Core;

/// <summary>A component that sets localized texts itself. It is notified when the language changes.</summary>
public interface ILocalized
{
    void OnLocalize();
}

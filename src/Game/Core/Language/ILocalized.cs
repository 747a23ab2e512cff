namespace Krelo.Core;

/// <summary>A component that writes words itself. It is asked to write them again when the language changes.</summary>
public interface ILocalized
{
    void OnLocalize();
}

using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Finds sprites by the short names in the data, such as "small_gold". A name without an entry is that of the drawing itself.</summary>
public sealed class Atlas
{
    public static Sprite Get(string name) => Stage.Current.Service<Art>().Get(ObjectDataManager.Instance.pictures.GetValueOrDefault(name, name));
}

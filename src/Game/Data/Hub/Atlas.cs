using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Pictures by the short names that the data uses: "small_gold", "gem_3". A name without an entry is a drawing's own.</summary>
public sealed class Atlas
{
    public static Sprite Get(string name) => Stage.Current.Service<Art>().Get(ObjectDataManager.Instance.pictures.GetValueOrDefault(name, name));
}

/*
 * Describes the costumes of the heroes: names, prices, store ids, order and ownership. Each hero's
 * costumes are kept in a ListSkinData and searched by id, while SkinIdData names a costume by hero
 * and skin id without holding it. Ownership and the display name are worked out on reading, from
 * the player's purchases and the localized texts, so they can differ from the stored fields.
 */
namespace Krelo.Data;

/// <summary>A costume of a hero.</summary>
public class SkinData : IComparable<SkinData>
{
    public string skinName = "";
    /// <summary>Name of the costume's skin for the hero's figure.</summary>
    public string animationSkinName = "";
    public int playerId;
    public int id;
    public float price;
    public float soul;
    public bool isEvent;
    public bool isFreeInPaidVersion;
    public string androidIdStore = "", iosIdStore = "";
    public int priority;
    public bool isOwned;

    public SkinData() { }

    public SkinData(string skinName, int playerId, int id, float price, float soul, int priority, bool isEvent, bool isFreeInPaidVersion,
        string androidIdStore, string iosIdStore, string animationSkinName)
    {
        this.skinName = skinName;
        this.playerId = playerId;
        this.id = id;
        this.price = price;
        this.soul = soul;
        this.priority = priority;
        this.isEvent = isEvent;
        this.isFreeInPaidVersion = isFreeInPaidVersion;
        this.androidIdStore = androidIdStore;
        this.iosIdStore = iosIdStore;
        this.animationSkinName = animationSkinName;
    }

    /// <summary>
    /// Reading and writing are not symmetric: the setter stores the raw name, and the getter looks
    /// up a text by a key made from it. "Dark Knight" gives the key "skin_name_dark_knight".
    /// </summary>
    public string SkinName { get => Localize.GetLocalizedString("skin_name_" + skinName.ToLowerInvariant().Replace(' ', '_')); set => skinName = value; }
    public int PlayerId { get => playerId; set => playerId = value; }
    public int Id { get => id; set => id = value; }
    public float Price { get => price; set => price = value; }
    public float Soul { get => soul; set => soul = value; }
    /// <summary>
    /// True if the costume itself is owned, or if it comes free with the paid version and the
    /// player has that version. The setter changes just the first part, so setting false can still
    /// read as true.
    /// </summary>
    public bool IsOwned { get => isOwned || isFreeInPaidVersion && PlayerFacts.Instance.isBuyVersion; set => isOwned = value; }
    [PublicApi] public bool IsFreeInPaidVersion { get => isFreeInPaidVersion; set => isFreeInPaidVersion = value; }
    public bool IsEvent { get => isEvent; set => isEvent = value; }
    public int Priority { get => priority; set => priority = value; }
    [PublicApi] public string AnimationSkinName => animationSkinName;
    public string IdStore => Store.ProductId(androidIdStore, iosIdStore);

    /// <summary>
    /// Lower priority sorts first. A null counts as the lowest possible number and so comes before
    /// ordinary costumes.
    /// </summary>
    public int CompareTo(SkinData? other) => priority.CompareTo(other?.priority ?? int.MinValue);

    public override string ToString() => UtilityGame.Format("{0} {1} {2} {3} {4}", id, SkinName, priority, price, soul);
}

/// <summary>The costumes of one hero.</summary>
public class ListSkinData
{
    public List<SkinData> listSkinsData = [];

    public List<SkinData> GetListSkins() => listSkinsData;
    /// <summary>
    /// Gives the first match in list order, or null if the hero has no costume with this id.
    /// </summary>
    public SkinData? GetSkinById(int id) => listSkinsData.Find(skin => skin.id == id);
}

/// <summary>Sorts costumes in the order of the wardrobe.</summary>
public class PriorityComparer : IComparer<SkinData>
{
    /// <summary>
    /// Ascending by priority as in SkinData.CompareTo, but here a null ranks as priority 0, so
    /// costumes with negative priority come before it.
    /// </summary>
    public int Compare(SkinData? x, SkinData? y) => (x?.Priority ?? 0).CompareTo(y?.Priority ?? 0);
}

/// <summary>A reference to a costume.</summary>
public class SkinIdData
{
    /// <summary>
    /// Hero ids are array positions from 0, so the initial -1 matches no hero, while skin id 0 can
    /// be a real costume.
    /// </summary>
    public int heroId = -1;
    public int skinId;

    public SkinIdData() { }
    public SkinIdData(int heroId, int skinId) => (this.heroId, this.skinId) = (heroId, skinId);
}

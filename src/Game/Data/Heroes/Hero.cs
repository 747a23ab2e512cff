/*
 * Holds the heroes with their stats by level, and the terms on which each can be bought.
 * HeroCollection finds a hero by its position in an array, and the hero then answers for its own
 * texts, skill tree and levels. LoadDataPlayer fills the levels from comma-separated text, and
 * GetDataLevel reads them back by index. PurchaseHeroData stands apart: it joins prices and store
 * keys with the player's progress to tell whether a hero is open for purchase and which price
 * texts to show.
 */
namespace Krelo.Data;

/// <summary>A hero: texts, portrait, skill tree, and the stats of each level.</summary>
public class Hero
{
    /// <summary>
    /// Used here just to identify the hero in the error of SkillTree. The displayed Name and its
    /// text key come from _name.
    /// </summary>
    public string name = "";
    public string _name = "";
    public string _spriteName = "";
    public string _description = "";
    public SkillsConnection? _skillTree;
    public List<DataLevel> _listDataLevel = [];

    /// <summary>The localized name, or else the one in the data.</summary>
    public string Name => Localize.GetLocalizedString("hero_name_" + _name.ToLowerInvariant()) is { Length: > 0 } text ? text : _name;
    public string SpriteName => _spriteName;
    public string Description => _description;
    public List<DataLevel> ListDataLevel => _listDataLevel;

    public SkillsConnection SkillTree
    {
        get
        {
            if (_skillTree != null) return _skillTree;
            Log.Error("_skillTree can't be null: " + name);
            // The empty tree is stored, so the error is logged once per hero and later reads
            // return the same object.
            return _skillTree = new();
        }
    }

    /// <summary>
    /// A level past the table gives the first row, not the last: with 20 rows, level 25 gives row
    /// 0. At least one row must be loaded.
    /// </summary>
    public DataLevel GetDataLevel(int level) => _listDataLevel[level < _listDataLevel.Count ? level : 0];

    /// <summary>Parses the stats, one level a line, without a header.</summary>
    public void LoadDataPlayer(TextAsset? textAsset)
    {
        if (textAsset == null) return;
        // Cleared after the null check, so a missing asset keeps the levels already loaded.
        _listDataLevel = [];
        var lines = textAsset.text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            var cells = lines[i].Trim().Split(',');
            // Skips blank lines, such as the one after a final line break, without a log entry.
            // Skipped lines take no index, so a level is the position among the accepted rows.
            if (cells.Length < 8) continue;
            try
            {
                // Nine cells are needed. With eight, n[8] throws and the catch logs the line
                // instead of adding a level. Cells after the ninth are ignored.
                var n = cells.Take(9).Select(Cells.Float).ToArray();
                _listDataLevel.Add(new(n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7], default, n[8]));
            }
            catch (Exception error) when (error is FormatException or IndexOutOfRangeException)
            {
                // The reported line number counts from 0.
                Log.Error(UtilityGame.Format("bug format {0} line {1}", textAsset.name, i));
            }
        }
    }
}

/// <summary>All heroes by id.</summary>
public class HeroCollection
{
    public Hero[] _listHero = [];

    public Hero[] ListHero => _listHero;

    public Hero GetHero(int id)
    {
        if (id >= 0 && id < _listHero.Length) return _listHero[id];
        Log.Error("Hero id is not exist: " + id);
        // An unknown id yields the first hero, so callers get no null, but the array must not be
        // empty.
        return _listHero[0];
    }
}

/// <summary>Prices of a hero, and the stage that must be won before the purchase.</summary>
public class PurchaseHeroData
{
    public int heroId;
    public float dola;
    public int tryPrice;
    public int gem;
    public float beforeSalePrice;
    public string keyAndroid = "", keyIos = "";
    public string keyAndroidSalePrice = "", keyIosSalePrice = "";
    /// <summary>
    /// Both count from 0, and the pair 0, 0 means that no stage is required.
    /// </summary>
    public int idMapUnlock, idStageUnlock;

    public PurchaseHeroData() { }

    public PurchaseHeroData(int heroId, float dola, int tryPrice, int gem, string keyAndroid, string keyIos, float beforeSalePrice,
        string keyAndroidSalePrice, string keyIosSalePrice, int idMapUnlock, int idStageUnlock)
    {
        this.heroId = heroId;
        this.dola = dola;
        this.tryPrice = tryPrice;
        this.gem = gem;
        this.keyAndroid = keyAndroid;
        this.keyIos = keyIos;
        this.beforeSalePrice = beforeSalePrice;
        (this.keyAndroidSalePrice, this.keyIosSalePrice) = (keyAndroidSalePrice, keyIosSalePrice);
        (this.idMapUnlock, this.idStageUnlock) = (idMapUnlock, idStageUnlock);
    }

    public int HeroId => heroId;
    [PublicApi] public int TryPrice => tryPrice;
    public int Gem => gem;
    public int IdMapUnlock => idMapUnlock;
    public int IdStageUnlock => idStageUnlock;
    public float PriceCsv => dola;
    public string keyIap => Store.ProductId(keyAndroid, keyIos);
    public string keyIapSalePrice => Store.ProductId(keyAndroidSalePrice, keyIosSalePrice);

    /// <summary>Whether no stage has to be won first.</summary>
    public bool isUnlock => idMapUnlock == 0 && idStageUnlock == 0;
    /// <summary>
    /// Any star on the required stage in the normal mode is enough. Heroes without a required stage
    /// pass before the player's progress is read.
    /// </summary>
    public bool isUnlocked => isUnlock || PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, idMapUnlock, idStageUnlock) > 0;

    /// <summary>
    /// Adds 1 because the stored ids count from 0: map 1, stage 4 is shown as 2 and 5.
    /// </summary>
    public string TextUnlock => UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), idMapUnlock + 1, idStageUnlock + 1);
    /// <summary>
    /// A price of 0 means there is none to show, so the text is empty and the store is not asked.
    /// </summary>
    public string PriceDola => dola == 0 ? "" : Store.PriceText(keyIap, dola);
    public string PriceBeforeSalePrice => beforeSalePrice == 0 ? "" : Store.PriceText(keyIapSalePrice, beforeSalePrice);
    public string PriceGem => gem < 1 ? "" : UtilityGame.ConvertKMT(gem);
}

/// <summary>The heroes that can be bought.</summary>
public class InAppPurchaseHero
{
    public List<PurchaseHeroData> purchaseHeroDatas = [];
}

/// <summary>Icons of a hero's buttons in a match.</summary>
public class IconPlayerInGame
{
    public string avatar = "", attack = "", jump = "", dash = "";
}

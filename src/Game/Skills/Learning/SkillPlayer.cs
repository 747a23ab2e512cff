using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Skills;

/// <summary>A node of the selected hero's skill tree: whether it is learned, its level, and which branch the player has chosen after it.</summary>
public sealed class SkillPlayer
{
    const int Gold = (int)TypeResourcesValue.Gold, Soul = (int)TypeResourcesValue.Soul, Unpayable = 9999;

    readonly int _skillIndex;
    SkillData? _data;
    Skill? _skill;
    LevelBase? _level;
    ResourceCollection? _resources;
    bool _isEquip, _isLock, _isSelectIndex;
    int _indexSelectLineSkill;

    /// <summary>Called with the index of the node and its new level.</summary>
    public Action<int, int>? updateUI;

    public SkillPlayer(int index)
    {
        _skillIndex = index;
        Level.OnLevelChange += OnLevelUp;
    }

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static GameManager Hub => GameManager.Instance;

    public int SkillIndex => _skillIndex;
    /// <summary>Whether the skill is learned.</summary>
    public bool IsEquip { get => _isEquip; set => _isEquip = value; }
    public bool IsLock { get => _isLock; set => _isLock = value; }
    /// <summary>Whether the player has chosen a branch after this node: the one to <see cref="IndexSelectLineSkill"/>.</summary>
    public bool IsSelectIndex { get => _isSelectIndex; set => _isSelectIndex = value; }
    public int IndexSelectLineSkill { get => _indexSelectLineSkill; set => _indexSelectLineSkill = value; }

    public SkillData Data => _data ??= Tables.GetSkillData(Hub.selectedHeroId, _skillIndex);
    public Skill SkillBase => _skill ??= Tables.skillCollection.GetSkill(Data.typeName);
    public LevelBase Level => _level ??= new() { LevelMax = UtilityGame.MAX_SKILL_LEVEL };
    public int Lv => Level.Lv;
    public int LevelNext => Level.LevelNext;

    /// <summary>Price of the next level, by currency.</summary>
    public ResourceCollection Resources
    {
        get
        {
            if (_resources != null) return _resources;
            _resources = new();
            _resources.AddResource(Gold, 0);
            _resources.AddResource(Soul, 0);
            return _resources;
        }
    }

    // ---- data and prices

    public DataSkillLevel? GetDataSkillLevel(int level)
    {
        level = Math.Min(level, UtilityGame.MAX_SKILL_LEVEL);
        if (level >= 0 && level < SkillBase.DataLevel.Count) return SkillBase.DataLevel[level];
        Log.Error("Level is not valid to get data skill man: " + level);
        return null;
    }

    public DataSkillLevel? GetDataSkillCurrentLevel() => GetDataSkillLevel(Lv);
    public DataSkillLevel? GetDataSkillNextLevel() => GetDataSkillLevel(LevelNext);

    public int GoldUpgrade => Tables.GetTier(_skillIndex, Lv).goldUpgrade;
    public int SoulUpgrade => Tables.GetTier(_skillIndex, Lv).soulUpgrade;

    public int GetPriceUpgrade(TypeResources resourceUp, int id) => id switch { Gold => GoldUpgrade, Soul => SoulUpgrade, _ => Unpayable };

    public bool CheckResourceUpdate(TypeResources resource, int id) => HasPrice &&
        ResourcesUtil.Instance.CheckResource(resource, id, id switch { Gold => GoldUpgrade, Soul => SoulUpgrade, _ => 0 });

    /// <summary>Whether the table has a price. Without one, the skill can't be bought.</summary>
    bool HasPrice
    {
        get
        {
            if (Tables.skillPrice.HasTier(_skillIndex, Lv)) return true;
            Log.Error($"Skill {_skillIndex} has no price at level {Lv}");
            return false;
        }
    }

    // ---- availability

    [PublicApi] public bool CheckLevelUpdateByGold() => HasHeroLevel;
    [PublicApi] public bool CheckLevelUpdateBySoul() => HasHeroLevel;

    bool HasHeroLevel => GetDataSkillCurrentLevel() is { } row && Hub.HeroLv.UILevel >= row.nextlv;

    /// <summary>Whether the hero's level is high enough for the next level of the skill, and the player can pay for it.</summary>
    public bool CanUpdate() => Lv < UtilityGame.MAX_SKILL_LEVEL && HasHeroLevel
        && (CheckResourceUpdate(TypeResources.Resources, Gold) || CheckResourceUpdate(TypeResources.Resources, Soul));

    /// <summary>Whether to show the red dot: the player has enough gold for the next level. Souls don't count, because players save it for other
    /// things.</summary>
    public bool CanUpgradeWithGold => Lv < UtilityGame.MAX_SKILL_LEVEL && CheckIsActive() && HasHeroLevel && CheckResourceUpdate(TypeResources.Resources, Gold);

    /// <summary>Whether the node can be learned. The first learned node before it decides: it must lead here.</summary>
    public bool CheckIsActive()
    {
        if (_isEquip) return true;
        if (_isLock) return false;
        foreach (int index in Data.preConnectSkillIndex)
        {
            var before = SkillTree.Instance.ListSkillPlayer[index];
            if (before.IsSelectIndex) return before.IndexSelectLineSkill == _skillIndex && HasHeroLevel;
            if (before.IsEquip) return HasHeroLevel;
        }
        return false;
    }

    /// <summary>Number of the chosen branch after this node; the first if none is chosen.</summary>
    [PublicApi] public int GetIndexSelectLineSkill() => Math.Max(0, Array.IndexOf(Data.connectSkillIndex, _indexSelectLineSkill));

    [PublicApi] public string GetIconSkill() => SkillBase.SpriteName;
    [PublicApi] public string? GetAudioClip() => (SkillBase as SkillActive)?.Audio;

    // ---- learning

    public void UpdateInfo(bool isEquip, int level)
    {
        _isEquip = isEquip;
        Level.SetLevel(level);
    }

    public void UpdateInfo(bool isEquip, bool isSelectIndex, int indexSelectLineSkill, int level)
    {
        UpdateInfo(isEquip, level);
        _isSelectIndex = isSelectIndex;
        _indexSelectLineSkill = indexSelectLineSkill;
    }

    public void OnLevelUp(object? sender, LevelChangeEventArgs args)
    {
        UpdateResources();
        UpdateSkillDataPlayer();
        updateUI?.Invoke(_skillIndex, Lv);
    }

    public void UpdateResources()
    {
        Resources.UpdateResource(Gold, GoldUpgrade);
        Resources.UpdateResource(Soul, SoulUpgrade);
    }

    /// <summary>Saves the learned skill, and the branch that led to it.</summary>
    public void UpdateSkillDataPlayer()
    {
        if (Hub.currentDataPlayer is not { } hero) return;
        if (FindRecord(hero, _skillIndex) is { } record) { record.isEquip = true; record.level = Lv; }
        else
        {
            _isEquip = true;
            Add(hero, new(_skillIndex, Lv, indexSelect: 0, isEquip: true, isSelect: false));
        }
        foreach (int before in Data.preConnectSkillIndex) UpdateNoteData(before, _skillIndex);
        Hub.SaveDataPlayer();
    }

    /// <summary>Saves which branch the player has chosen after a node.</summary>
    public void UpdateNoteData(int idSkillP, int idSkillC)
    {
        if (Hub.currentDataPlayer is not { } hero) return;
        var parent = SkillTree.Instance.ListSkillPlayer[idSkillP];
        parent._indexSelectLineSkill = idSkillC;
        parent._isSelectIndex = true;
        if (FindRecord(hero, idSkillP) is { } record) { record.indexSelectLineSkill = idSkillC; record.isSelectIndex = true; }
        else Add(hero, new(idSkillP, parent.Lv, idSkillC, parent._isEquip, isSelect: true));
    }

    static SkillDataPlayer? FindRecord(DataPlayer hero, int index) => hero.skillData.Find(record => record.indexSkill == index);

    static void Add(DataPlayer hero, SkillDataPlayer record)
    {
        hero.skillData.Add(record);
        hero.SortSkillData();
    }
}

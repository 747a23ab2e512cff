using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Skills;

/// <summary>A node of the selected hero's skill tree: whether it is learned, how far, and which way the player has gone on from it.</summary>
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

    /// <summary>Told the node and its new level.</summary>
    public Action<int, int>? updateUI;

    public SkillPlayer(int index)
    {
        _skillIndex = index;
        Level.OnLevelChange += OnLevelUp;
    }

    static ObjectDataManager Tables => ObjectDataManager.Instance;
    static GameManager Hub => GameManager.Instance;

    public int SkillIndex => _skillIndex;
    /// <summary>It is learned.</summary>
    public bool IsEquip { get => _isEquip; set => _isEquip = value; }
    public bool IsLock { get => _isLock; set => _isLock = value; }
    /// <summary>The player has gone on from here, to <see cref="IndexSelectLineSkill"/>.</summary>
    public bool IsSelectIndex { get => _isSelectIndex; set => _isSelectIndex = value; }
    public int IndexSelectLineSkill { get => _indexSelectLineSkill; set => _indexSelectLineSkill = value; }

    public SkillData Data => _data ??= Tables.GetSkillData(Hub.selectedHeroId, _skillIndex);
    public Skill SkillBase => _skill ??= Tables.skillCollection.GetSkill(Data.typeName);
    public LevelBase Level => _level ??= new() { LevelMax = UtilityGame.MAX_SKILL_LEVEL };
    public int Lv => Level.Lv;
    public int LevelNext => Level.LevelNext;

    /// <summary>What the next step costs, by currency.</summary>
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

    // ---- its rows and prices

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

    /// <summary>What has no price can't be had: it isn't free.</summary>
    bool HasPrice
    {
        get
        {
            if (Tables.skillPrice.HasTier(_skillIndex, Lv)) return true;
            Log.Error($"Skill {_skillIndex} has no price at level {Lv}");
            return false;
        }
    }

    // ---- may it be learned?

    [Offered] public bool CheckLevelUpdateByGold() => IsHeroReady;
    [Offered] public bool CheckLevelUpdateBySoul() => IsHeroReady;

    bool IsHeroReady => GetDataSkillCurrentLevel() is { } row && Hub.HeroLv.UILevel >= row.nextlv;

    /// <summary>The next step can be paid, and the hero is old enough for it.</summary>
    public bool CanUpdate() => Lv < UtilityGame.MAX_SKILL_LEVEL && IsHeroReady
        && (CheckResourceUpdate(TypeResources.Resources, Gold) || CheckResourceUpdate(TypeResources.Resources, Soul));

    /// <summary>There is gold for the next step. Cinnabar is kept for better things, and calls nobody.</summary>
    public bool CallsForGold => Lv < UtilityGame.MAX_SKILL_LEVEL && CheckIsActive() && IsHeroReady && CheckResourceUpdate(TypeResources.Resources, Gold);

    /// <summary>The way leads here: of the nodes before it, the first that has been learned decides.</summary>
    public bool CheckIsActive()
    {
        if (_isEquip) return true;
        if (_isLock) return false;
        foreach (int index in Data.preConnectSkillIndex)
        {
            var before = SkillTree.Instance.ListSkillPlayer[index];
            if (before.IsSelectIndex) return before.IndexSelectLineSkill == _skillIndex && IsHeroReady;
            if (before.IsEquip) return IsHeroReady;
        }
        return false;
    }

    /// <summary>Which of its ways the player has chosen; the first if none.</summary>
    [Offered] public int GetIndexSelectLineSkill() => Math.Max(0, Array.IndexOf(Data.connectSkillIndex, _indexSelectLineSkill));

    [Offered] public string GetIconSkill() => SkillBase.SpriteName;
    [Offered] public string? GetAudioClip() => (SkillBase as SkillActive)?.Audio;

    // ---- learning

    public void UpdateInfo(bool isEquip, int level)
    {
        _isEquip = isEquip;
        Level.SetLevel(level);
    }

    public void UpdateInfo(bool isEquip, bool isSelectIndex, int indexSelectLineSkill, int level)
    {
        UpdateInfo(isEquip, level);
        (_isSelectIndex, _indexSelectLineSkill) = (isSelectIndex, indexSelectLineSkill);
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

    /// <summary>Writes down what has been learned, and the way that led here.</summary>
    public void UpdateSkillDataPlayer()
    {
        if (Hub.currentDataPlayer is not { } hero) return;
        if (Saved(hero, _skillIndex) is { } record) (record.isEquip, record.level) = (true, Lv);
        else
        {
            _isEquip = true;
            Add(hero, new(_skillIndex, Lv, 0, true, false));
        }
        foreach (int before in Data.preConnectSkillIndex) UpdateNoteData(before, _skillIndex);
        Hub.SaveDataPlayer();
    }

    /// <summary>The player has gone from one node to another.</summary>
    public void UpdateNoteData(int idSkillP, int idSkillC)
    {
        if (Hub.currentDataPlayer is not { } hero) return;
        var parent = SkillTree.Instance.ListSkillPlayer[idSkillP];
        (parent._indexSelectLineSkill, parent._isSelectIndex) = (idSkillC, true);
        if (Saved(hero, idSkillP) is { } record) (record.indexSelectLineSkill, record.isSelectIndex) = (idSkillC, true);
        else Add(hero, new(idSkillP, parent.Lv, idSkillC, parent._isEquip, true));
    }

    static SkillDataPlayer? Saved(DataPlayer hero, int index) => hero.skillData.Find(record => record.indexSkill == index);

    static void Add(DataPlayer hero, SkillDataPlayer record)
    {
        hero.skillData.Add(record);
        hero.SortSkillData();
    }
}

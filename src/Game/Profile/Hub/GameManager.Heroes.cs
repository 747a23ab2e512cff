using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

// The player's heroes, and the selected one.
public sealed partial class GameManager
{
    /// <summary>Whether invalid skills were reset; the menu informs the player.</summary>
    public bool isResetSkill;
    /// <summary>Pending gold refund for such skills.</summary>
    public int goldRefund;

    /// <summary>Play record of the selected hero; null if none is selected.</summary>
    public DataPlayer? currentDataPlayer => SlotAt(selectedSlotIndex)?.dataPlayer;

    DataCreatePlayerInfo? SlotAt(int index) => index >= 0 && index < dataPlayerCreated.NumberSlotCreated ? dataPlayerCreated.listPlayerCreated[index] : null;

    public DataPlayer? GetDataPlayer(int index)
    {
        if (SlotAt(index) == null && isTest && isTryingHero && !hasProfile) LoadPlayerCreated();
        if (SlotAt(index) is { } slot) return slot.dataPlayer;
        Log.Error("DataPlayer is not init");
        return null;
    }

    public DataCreatePlayerInfo GetDataCreatePlayerInfo()
    {
        if (SlotAt(selectedSlotIndex) is { } slot) return slot;
        Log.Info("Data Player Info Null");
        return new(99, 99, "");
    }

    public DataCreatePlayerInfo? GetDataCreatePlayerInfo(int idSlot) => dataPlayerCreated.listPlayerCreated.Find(slot => slot.indexCreate == idSlot);

    public DataCreatePlayerInfo GetCurrDataPlayerCreated() => dataPlayerCreated.listPlayerCreated[selectedSlotIndex];

    public void CreateHero(int heroId, string heroName)
    {
        dataPlayerCreated.AddSlot(heroId, heroName);
        SaveDataPlayerCreated();
    }

    public void RemovePlayer(int slotId)
    {
        Log.Info("Remove SlotId: " + slotId);
        dataPlayerCreated.RemoveSlot(slotId);
        UtilityGame.RemoveDataPlayer(slotId);
        selectedSlotIndex = dataPlayerCreated.listPlayerCreated.FindIndex(slot => slot.indexCreate == selectedSlotId);
        if (selectedSlotIndex < 0)
        {
            SelectSlot(0);
            Wallet.IsInitedDataCharacter = false;          // until a hero is selected
        }
        SaveDataPlayerCreated();
    }

    void SelectSlot(int slotIndex)
    {
        var slot = SlotAt(slotIndex);
        selectedSlotIndex = slotIndex;
        selectedSlotId = slot?.indexCreate ?? 0;
        selectedHeroId = slot?.idPlayer ?? 0;
        _heroLevel = null;
    }

    public void SelectPlayerStartGame(int slotIndex)
    {
        SelectSlot(slotIndex);
        LoadDataPlayer();
        LoadDataMap();
    }

    public void LoadDataPlayer()
    {
        var slot = GetCurrDataPlayerCreated();
        if (slot.dataPlayer is not { namePlayer: not null } record)
        {
            record = slot.dataPlayer ?? new();
            record.Name = slot.Name;
            record.itemWeapon.id = record.itemArmor.id = slot.idPlayer;
            slot.dataPlayer = record;
            Wallet.InitCharacter();
            SaveDataPlayer();
        }
        else Wallet.InitCharacter();
        InitBonusLevel(record);                                // before any level-up, or the first one would bring no bonus
        ResetListSkillData();
    }

    /// <summary>Removes duplicate entries of a stage; the first one stays.</summary>
    public void LoadDataMap()
    {
        int removed = 0;
        foreach (var map in dataPlayerCreated.listDataMap ??= [])
            foreach (var (_, stages) in map.Lists)
            {
                var seen = new HashSet<int>();
                removed += stages.RemoveAll(stage => !seen.Add(stage.mapLevel));
            }
        if (removed > 0) SaveDataPlayerCreated();
    }

    /// <summary>Takes a hero from the object pool. It is still hidden.</summary>
    [PublicApi] public SceneObject InstanceHero(int heroId)
    {
        var hero = SmartPool.Instance.Spawn(ObjectDataManager.HeroPath(heroId));
        hero.Hide();
        if (hero.Get<Body>() is { } body) body.Kind = BodyKind.Dynamic;
        return hero;
    }

    /// <summary>Ids of the learned skills.</summary>
    public List<int> GetActiveSkillsId() =>
        [.. (currentDataPlayer?.skillData ?? [])
            .Where(skill => skill.level > 0)
            .OrderBy(skill => skill.indexSkill)
            .Select(skill => Data.GetSkillData(selectedHeroId, skill.indexSkill).skillId)];

    public void BuyHeroComplete(int heroId)
    {
        dataPlayerCreated.UnLockCharacter(heroId);
        SaveDataPlayerCreated();
        if (purchaseHeroFinish != null) purchaseHeroFinish(heroId);
        else ProfileNeeds.Instance.OpenNotification($"{UtilityGame.BuySkinComplete} {Localize.GetLocalizedString("character")} {Data.GetHero(heroId).Name}");
    }

    public void UpdatePlaySurvival(int value)
    {
        if (currentDataPlayer is not { } record) return;
        record.isPlayedServival = true;
        record.timePlayServival = new(Time.LocalNow);
        SaveDataPlayer();
    }

    public void UpdatePlayTrickMode(int value)
    {
        if (currentDataPlayer is not { } record) return;
        record.countPlayTrickMode += value;
        record.timePlayTrickMode = new(Time.LocalNow);
        SaveDataPlayer();
    }

    // ---- skills that don't match the skill tree

    /// <summary>Resets the skills if they don't match the skill tree, and refunds their gold in the same save.</summary>
    public void ResetListSkillData()
    {
        if (currentDataPlayer?.skillData is not { Count: > 0 } skills) return;
        isResetSkill = IsNeedResetSkill(skills);
        if (!isResetSkill) return;
        long refund = skills.Where(skill => skill.isEquip).Sum(skill => (long)GetGoldRefundForSkill(skill.indexSkill));
        skills.Clear();
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)Math.Min(refund, int.MaxValue), save: true, int.MaxValue);
    }

    /// <summary>Whether a skill doesn't follow the one before it in the skill tree.</summary>
    public bool IsNeedResetSkill(List<SkillDataPlayer> skills)
    {
        int next = skills[0].indexSelectLineSkill;
        foreach (var skill in skills.Skip(1).Where(skill => skill.isEquip))
        {
            if (skill.indexSkill != next)
            {
                Log.Info($"The skill {skill.indexSkill} doesn't follow the one before it");
                return true;
            }
            next = skill.indexSelectLineSkill;
        }
        return false;
    }

    /// <summary>Gold spent on the levels of a skill; 0 for the last skills of a tree.</summary>
    public int GetGoldRefundForSkill(int skillIndex)
    {
        const int LastPaid = 19;
        if (currentDataPlayer?.skillData.Find(skill => skill.indexSkill == skillIndex) is not { } skill)
        {
            Log.Error($"He hasn't learnt the skill {skillIndex}");
            return 0;
        }
        if (skillIndex > LastPaid) return 0;
        long gold = 0;
        for (int level = 0; level < Math.Min(skill.level, UtilityGame.MAX_SKILL_LEVEL); level++)
            gold += Data.skillPrice.GetTier(skillIndex, level).goldUpgrade;
        return (int)Math.Min(gold, int.MaxValue);
    }
}

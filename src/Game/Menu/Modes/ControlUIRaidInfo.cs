/*
 * Shows the rooms of the raid selected by mapId and lets the player fight in one or collect its
 * rewards by shortcut. Both ways first pass CanVisit, which checks level, turns, costs and
 * inventory without charging anything, and then pay through PayTurn. Play goes on to load the
 * level, while OnClickSkip grants the rewards at once and stays in the window. Fill redraws hero,
 * turns and rooms from the player's data on opening, on a level-up and on a change of language.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Window of a raid: its ten rooms with their rewards, and a shortcut through those that were won.</summary>
public sealed class ControlUIRaidInfo : AnimatorPanel, ILocalized
{
    const int Tea = ManagerRaidMode.StaminaPrice;
    /// <summary>
    /// Index of the raid for which CanVisit demands free inventory slots.
    /// </summary>
    const int ItemRaidId = 2;

    RaidInfoView view = null!;
    /// <summary>
    /// Set when a room is started and not cleared in this class. Further clicks on a room or
    /// shortcut then end in CanVisit, so a double click can't pay twice while the level loads.
    /// </summary>
    bool isClickedStart;

    /// <summary>Index of the raid. Must be set before the window opens.</summary>
    public int mapId;

    static GameManager Hub => GameManager.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    List<RaidLevel> Rooms => MapLevelManager.Instance.listRaidMap[mapId].listMapState;

    protected override void OnCreate()
    {
        // The view is built with the raid selected at that moment; ShowRaid in OpenPanelOnly
        // switches it when mapId has changed since.
        view = Object.Add<RaidInfoView>(v => v.Build(mapId));
        view.Window.BackButton.Clicked += Close;
        view.MoreTurns.Clicked += ShowPopupBuyTurn;
        view.PlayWanted += Play;
        view.ShortcutWanted += OnClickSkip;
        view.RewardPicked += (room, which) => Explain(Rooms[room].reward[which]);
        // Rooms are locked by level, so a level-up can open some while the window is visible.
        this.RegisterListener(EventID.LevelUp, (_, _) => { if (IsOpened) Fill(); });
    }

    public override void Open()
    {
        if (!IsOpened && !IsReopening) view.ScrollToStart();           // another raid may have been shown before
        base.Open();
    }

    public override void OpenPanelOnly()
    {
        view.ShowRaid(mapId);
        Fill();
        base.OpenPanelOnly();
    }

    void Explain(Item prize)
    {
        // Details exist for materials and charm fragments; a click on any other reward does
        // nothing.
        if (prize.type is not (TypeResources.Materials or TypeResources.FragmentRarityAccessory)
            || Controller?.GetPanelControl<IItemInfoWindow>(TypeWindowInMainMenu.PopupInfoItemInventory) is not { } card)
            return;
        Controller.OpenPopupAndKeepParent(TypeWindowInMainMenu.PopupInfoItemInventory);
        if (prize.type == TypeResources.Materials) card.InitMaterial(AccessoriesHelper.GetMaterialsData(prize.id), activeOptain: false);
        else card.InitFragmentAccessoryRandomInfo(AccessoriesHelper.GetFragmentRarityData(prize.id));
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Fill();
    }

    void Fill()
    {
        if (Hub.currentDataPlayer is not { } record) return;
        view.ShowHero(Hub.selectedHeroId, TypedText.Escape(record.Name ?? ""), Text("level_number", Hub.HeroLv.UILevel),
            Text("power_number", UtilityGame.ConvertKMT((long)Hub.GetBattlePoint())));
        view.Hero.ShowOwn();
        UpdateUiTurn();
        var times = Player.GetBestTimeRaid(mapId);
        // Level counts from zero and levelRequier from one: a room that requires 10 opens at Level
        // 9. The list of best times may be shorter than the list of rooms; a missing entry reads
        // as 0, which means not won.
        view.ShowStages([.. Rooms.Select((room, i) =>
            new RaidLine(i + 1, Text("map_name_" + room.idMap), Text("power_number", UtilityGame.ConvertKMT((long)room.battleP)), Tea,
            [.. room.reward.Select(Reward.Of)], record.Level < room.levelRequier - 1 ? Text("from_level", room.levelRequier) : null,
            times.ElementAtOrDefault(i) != 0))]);
    }

    public void UpdateUiTurn() => view.ShowTurns(Text("turns_left_today", Player.TurnRaid[mapId]), Player.TurnRaid[mapId] < 1);

    public void ShowPopupBuyTurn()
    {
        // The higher of the two known tiers sets the daily limit. With a limit of 3 and 3 turns
        // bought, 3 - 3 is below 1 and the purchase is refused; with 2 bought, the purchase window
        // opens and updates the turn display through its callback.
        var told = GameCounter.Instance.LastPremiumUser;
        var row = ObjectDataManager.Instance.premiumUserDatas[Math.Max((int)Hub.GetMaxPremiumUser(), (int)told)];
        if (row.turnRaid - Player.TurnRaidBuy[mapId] < 1) MoreTurns.Refuse(told);
        else IRaidTurns.Open(mapId, UpdateUiTurn);
    }

    /// <summary>Returns whether a room can be entered. If not, the player sees why. Nothing is paid yet.</summary>
    bool CanVisit(int room, bool byShortcut)
    {
        // These cases end without a message; the room list already names a missing level.
        if (isClickedStart || Hub.currentDataPlayer is not { } record || record.Level < Rooms[room].levelRequier - 1)
            return false;
        if (Player.TurnRaid[mapId] < 1)
        {
            ShowPopupBuyTurn();
            return false;
        }
        // && binds tighter than ||, so the ticket is checked for shortcuts alone and the stamina
        // in both cases. The first shortage ends the check, so the player gets one offer at a
        // time.
        if (byShortcut && Shortage.OfferIfMissing(TypeResourcesValue.Skip, 1) || Shortage.OfferIfMissing(TypeResourcesValue.Stamina, Tea))
            return false;
        foreach (var kind in new[] { TypeResources.Materials, TypeResources.FragmentRarityAccessory })
        {
            if (mapId != ItemRaidId || !Player.Inventory.IsFullSlot(kind)) continue;
            // No callback is passed, so the player has to choose the room again after making
            // space.
            this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(callBackPlay: null, kind));
            return false;
        }
        return true;
    }

    public void Play(int room)
    {
        if (!CanVisit(room, byShortcut: false)) return;
        isClickedStart = true;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        // The turn is paid and saved before loading begins, so leaving during the load doesn't
        // give it back.
        PayTurn();
        ModeManager.Instance.CurrentModePlay = TypeMode.RaidMode;
        MapLevelManager.Instance.StartRaidLevel(Rooms[room].typeMap, mapId, room);
        SceneMainMenu.controls?.controlsUI.TurnOnLoading();
    }

    /// <summary>Pays a turn and the stamina, and saves both together.</summary>
    void PayTurn()
    {
        // Nothing is checked here: CanVisit must have returned true just before, or the turns
        // could drop below zero.
        Player.TurnRaid[mapId]--;
        Hub.SubStatmina(Tea);
        Hub.SaveDataToLocal();
    }

    public void OnClickSkip(int room)
    {
        // A best time of 0, or none at all, means that the room was not won, and such a room can't
        // be skipped.
        if (Player.GetBestTimeRaid(mapId).ElementAtOrDefault(room) == 0 || !CanVisit(room, byShortcut: true))
            return;
        // The ticket is taken without saving. PayTurn saves after ticket, rewards, turn and
        // stamina have all been booked.
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Skip, 1, save: false);
        // The rewards are copied into a new collection, so the group doesn't share the list that
        // belongs to the room data.
        var prize = new ItemGroup { allItem = [.. Rooms[room].reward] };
        ResourcesUtil.Instance.ReceiveItem(prize);
        PayTurn();
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.SkipBattle);
        this.PostEvent(EventID.ReceiveItemData, new ItemDataPost(prize, isShowSkinOfAllHero: false, Text("raid_name_" + mapId),
            UtilityGame.NotificationRecieved, isKeepParent: true));
        UpdateUiTurn();
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UseSkip, 1, 0);
        ProfileNeeds.Instance.AddValueToQuest(QuestType.PlayRaid, 1, 0);
    }
}

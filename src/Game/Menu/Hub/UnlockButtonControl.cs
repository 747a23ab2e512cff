using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Locks entries of the main menu until their stage is won. Those that were just unlocked are shown one after the other.</summary>
public sealed class UnlockButtonControl : Component
{
    public const string KeyLocalSave = "UnlockButtonAtLevel";
    const float ShowDelay = 0.9f, CheckInterval = 0.3f, NoteSeconds = 5;

    /// <summary>An entry, and the rows of the unlock table of which each unlocks it.</summary>
    sealed record ButtonUnlock(Pressable Entry, DataUnlock[] Rows)
    {
        public bool IsOpen;

        /// <summary>Whether something of it was unlocked since the last visit.</summary>
        public bool IsNewlyUnlocked(Func<int, bool> isSeen) => Array.Exists(Rows, row => IsWon(row) && !isSeen(row.id));
    }

    readonly List<ButtonUnlock> allButton = [];
    readonly Queue<ButtonUnlock> newlyUnlocked = [];

    static List<DataUnlock> Table => ObjectDataManager.Instance.generalGameData.listDataUnlock;
    static bool IsWon(DataUnlock row) => PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, row.mapId, row.stageRequired) > 0;
    Settings Settings => Stage.Service<Settings>();

    /// <summary>The next row to be unlocked; null if all are.</summary>
    public static DataUnlock? GetNextButton() => Table.Find(row => !IsWon(row));

    /// <summary>Whether something was unlocked that the player hasn't seen yet.</summary>
    public bool HasNews => newlyUnlocked.Count > 0 || allButton.Exists(button => button.IsNewlyUnlocked(CheckUnlockFeature));

    /// <summary>Whether the player has seen that this row is unlocked.</summary>
    public bool CheckUnlockFeature(int id) => Settings.GetInt(KeyLocalSave + id) == UtilityGame.TRUE;
    public void SetUnlockFeature(int id) => Settings.SetInt(KeyLocalSave + id, UtilityGame.TRUE);

    /// <param name="features">Each of them unlocks the entry.</param>
    public void Add(Pressable thing, params Feature[] features)
    {
        thing.Refused += () =>
        {
            if (Stage.Templates.Has($"UI/{TypeWindowInMainMenu.UnlockMode}")) PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.UnlockMode);
        };
        allButton.Add(new(thing, [.. Table.Where(row => features.Contains((Feature)row.id))]));
    }

    protected override void OnStart() => CalculatorButtonAllTime();

    public void CalculatorButtonAllTime()
    {
        var next = GetNextButton();
        foreach (var button in allButton)
        {
            button.IsOpen = Array.Exists(button.Rows, row => IsWon(row) && CheckUnlockFeature(row.id));
            if (button.IsNewlyUnlocked(CheckUnlockFeature)) newlyUnlocked.Enqueue(button);
            if (!button.IsOpen && button.Rows is [var first, ..]) Close(button.Entry, first, button.Rows.Contains(next));
        }
        if (newlyUnlocked.Count == 0) return;
        PanelController.Instance!.IsRevealingBuilding = PanelController.Instance.HasNews = true;
        After(ShowDelay, ShowNextUnlocked, CheckInterval);
    }

    static void Close(Pressable thing, DataUnlock row, bool isNext)
    {
        var stage = $"{row.mapId + 1}-{row.stageRequired + 1}";
        var why = UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), row.mapId + 1, row.stageRequired + 1);
        if (thing is MenuBuilding place) place.Close(why, stage, isNext);
        else (thing.IsDisabled, thing.DisabledReason) = (true, why);
    }

    /// <summary>Shows the next unlocked entry, while nothing covers the menu.</summary>
    void ShowNextUnlocked()
    {
        if (SceneMainMenu.controls is not { controlsUI.Entries.IsSeen: true } || !newlyUnlocked.TryDequeue(out var button))
            return;
        var opened = Array.FindAll(button.Rows, row => IsWon(row) && !CheckUnlockFeature(row.id));
        foreach (var row in opened) SetUnlockFeature(row.id);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        if (button.IsOpen) Tween.Punch(button.Entry.Object, 0.12f, 0.4f);          // a further mode of an entry that was unlocked before
        else if (button.Entry is MenuBuilding place) place.PaintIn();
        else
        {
            (button.Entry.IsDisabled, button.Entry.DisabledReason) = (false, null);
            Tween.Punch(button.Entry.Object, 0.25f, 0.3f);
        }
        button.IsOpen = true;
        var names = opened.Select(row => $"{row.name}: {UtilityGame.Format(row.Description, row.levelRequired)}");
        Stage.Service<WidgetInput>().ShowTooltip(button.Entry, string.Join('\n', names), NoteSeconds);
        Get<MainMenuView>()!.UpdateEyes();
        if (newlyUnlocked.Count > 0) return;
        CancelTimer(nameof(ShowNextUnlocked));
        After(NoteSeconds, () => PanelController.Instance?.IsRevealingBuilding = false);
    }
}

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
    sealed record ButtonUnlock(Pressable Thing, DataUnlock[] Rows)
    {
        public bool IsOpen;

        /// <summary>Whether something of it was unlocked since the last visit.</summary>
        public bool IsFresh(Func<int, bool> isSeen) => Array.Exists(Rows, row => IsWon(row) && !isSeen(row.id));
    }

    readonly List<ButtonUnlock> allButton = [];
    readonly Queue<ButtonUnlock> fresh = [];

    static List<DataUnlock> Table => ObjectDataManager.Instance.generalGameData.listDataUnlock;
    static bool IsWon(DataUnlock row) => PlayerFacts.Instance.GetStarStage(TypeLevelMap.Normal, row.mapId, row.stageRequired) > 0;
    Settings Settings => Stage.Service<Settings>();

    /// <summary>The next row to be unlocked; null if all are.</summary>
    public static DataUnlock? GetNextButton() => Table.Find(row => !IsWon(row));

    /// <summary>Whether something was unlocked that the player hasn't seen yet.</summary>
    public bool HasNews => fresh.Count > 0 || allButton.Exists(button => button.IsFresh(CheckUnlockFeature));

    /// <summary>Whether the player has seen that this row is unlocked.</summary>
    public bool CheckUnlockFeature(int id) => Settings.GetInt(KeyLocalSave + id) == UtilityGame.TRUE;
    public void SetUnlockFeature(int id) => Settings.SetInt(KeyLocalSave + id, UtilityGame.TRUE);

    /// <param name="ids">Rows of the unlock table.</param>
    public void Add(Pressable thing, params int[] ids)
    {
        thing.Refused += () =>
        {
            if (Stage.Templates.Has($"UI/{TypeWindowInMainMenu.UnlockMode}")) PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.UnlockMode);
        };
        allButton.Add(new(thing, [.. Table.Where(row => ids.Contains(row.id))]));
    }

    protected override void OnStart() => CalculatorButtonAllTime();

    public void CalculatorButtonAllTime()
    {
        var next = GetNextButton();
        foreach (var button in allButton)
        {
            button.IsOpen = Array.Exists(button.Rows, row => IsWon(row) && CheckUnlockFeature(row.id));
            if (button.IsFresh(CheckUnlockFeature)) fresh.Enqueue(button);
            if (!button.IsOpen && button.Rows is [var first, ..]) Close(button.Thing, first, button.Rows.Contains(next));
        }
        if (fresh.Count == 0) return;
        PanelController.Instance!.IsBeingPainted = PanelController.Instance.HasNews = true;
        After(ShowDelay, ShowFresh, CheckInterval);
    }

    static void Close(Pressable thing, DataUnlock row, bool isNext)
    {
        var stage = $"{row.mapId + 1}-{row.stageRequired + 1}";
        var why = UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), row.mapId + 1, row.stageRequired + 1);
        if (thing is StreetPlace place) place.Close(why, stage, isNext);
        else (thing.IsDisabled, thing.DisabledReason) = (true, why);
    }

    /// <summary>Shows the next unlocked entry, while nothing covers the menu.</summary>
    void ShowFresh()
    {
        if (SceneMainMenu.controls is not { controlsUI.Street.IsSeen: true } || !fresh.TryDequeue(out var button)) return;
        var opened = Array.FindAll(button.Rows, row => IsWon(row) && !CheckUnlockFeature(row.id));
        foreach (var row in opened) SetUnlockFeature(row.id);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Unlock);
        if (button.IsOpen) Tween.Punch(button.Thing.Object, 0.12f, 0.4f);          // a further mode of an entry that was unlocked before
        else if (button.Thing is StreetPlace place) place.PaintIn();
        else
        {
            (button.Thing.IsDisabled, button.Thing.DisabledReason) = (false, null);
            Tween.Punch(button.Thing.Object, 0.25f, 0.3f);
        }
        button.IsOpen = true;
        var names = opened.Select(row => $"{row.name}: {UtilityGame.Format(row.Description, row.levelRequired)}");
        Stage.Service<WidgetInput>().ShowNote(button.Thing, string.Join('\n', names), NoteSeconds);
        Get<MainMenuView>()!.Settle();
        if (fresh.Count > 0) return;
        CancelTimer(nameof(ShowFresh));
        After(NoteSeconds, () => PanelController.Instance?.IsBeingPainted = false);
    }
}

/*
 * Gives each test a fresh stage, and helpers to start, play and restart the game on it. The
 * constructor calls Begin, which registers the game's parts and provides the two fakes; a test
 * then calls Play to get a loaded profile with a selected hero. Restart copies the stored profile
 * texts into a new stage, after which Play must be called again. The fakes belong to the test and
 * not to the stage, so what they recorded before a restart stays in their lists.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Profile;

/// <summary>Base class for tests with a new player and the real content tables. The clock stands still until a test changes it.</summary>
public abstract class ProfileTest : IDisposable
{
    protected Stage stage;
    protected DateTime today = new(2026, 5, 1, 12, 0, 0);
    protected readonly FakeProfileNeeds profileNeeds = new();
    protected readonly Listener statistics = new();

    protected ProfileTest() => stage = Begin();

    /// <summary>
    /// Looked up at each use, so after Restart these names lead to the current objects and not to
    /// those of the disposed stage.
    /// </summary>
    protected static GameManager Hub => GameManager.Instance;
    protected static ResourcesUtil Wallet => ResourcesUtil.Instance;
    protected static GameCounter Counter => GameCounter.Instance;
    protected static ObjectDataManager Data => ObjectDataManager.Instance;
    protected Settings Settings => stage.Service<Settings>();
    protected DataCreatePlayer Player => Hub.dataPlayerCreated;
    protected DataPlayer Hero => Hub.currentDataPlayer!;

    /// <summary>Starts a new game with these stored settings.</summary>
    protected Stage Begin(params (string Key, string Text)[] stored)
    {
        // The stage is still null when the constructor calls this.
        stage?.Dispose();
        stage = new(new() { Seed = 1, Calendar = () => today });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        stage.Provide<ProfileNeeds>(profileNeeds);
        stage.Provide<Statistics>(statistics);
        // Settings reads the stage field, so the new stage must be assigned first; the texts must
        // be in place before Play loads them.
        foreach (var (key, text) in stored) Settings.SetText(key, text);
        stage.Scenes.Register("scene", () => { });
        return stage;
    }

    /// <summary>Loads the profile, creates a hero if there is none, and selects the first one.</summary>
    protected void Play(int heroId = 0)
    {
        Hub.LoadPlayerCreated();
        // heroId has an effect only for an empty profile; after a restart the stored heroes are
        // kept.
        if (Player.listPlayerCreated.Count == 0) Hub.CreateHero(heroId, "Anna");
        Hub.SelectPlayerStartGame(0);
        stage.Scenes.Load("scene");
        stage.Update();
    }

    /// <summary>Restarts the game with the stored data.</summary>
    protected void Restart(params string[] exceptKeys)
    {
        stage.Update();
        string[] keys = [UtilityGame.DataAccountObscured, UtilityGame.DataCreatePlayerObscured,
            .. Enumerable.Range(0, 20).Select(slot => UtilityGame.DataPlayerObscured + slot)];
        // The list is built completely before Begin runs, while the old stage can still be read.
        // Other settings, such as purchase counters, and slots from 20 on are not carried over.
        Begin([.. keys.Except(exceptKeys).Where(Settings.Has).Select(key => (key, Settings.GetText(key)))]);
    }

    /// <summary>
    /// Collects the ids in the order in which they are raised from now on. The listeners are
    /// registered with the current Hub.
    /// </summary>
    protected List<EventID> Events(params EventID[] ids)
    {
        var heard = new List<EventID>();
        foreach (var id in ids) Hub.RegisterListener(id, (_, _) => heard.Add(id));
        return heard;
    }

    protected void RunFor(float seconds)
    {
        // Counts 60 updates to a second: 0.5 runs 30, and 0.01 still runs one.
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    protected static Item Coins(TypeResourcesValue currency, int amount) => new(TypeResources.Resources, (int)currency, amount);

    public virtual void Dispose()
    {
        stage.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Tests set the plain fields to steer the game and read the lists to see what it asked for.
    /// </summary>
    protected sealed class FakeProfileNeeds : ProfileNeeds
    {
        public TypeMode Mode = TypeMode.PVEMode;
        public bool Restoring, Busy, Tutorial;
        public int Queues;
        public List<int> Offers = [];
        public readonly List<string> Said = [];
        public readonly List<(int, int)> Bonuses = [];
        public readonly List<(QuestType, int, int)> Quests = [];

        public override TypeMode CurrentModePlay => Mode;
        public override bool isRestore => Restoring;
        public override bool IsTutorialPlaying => Tutorial;
        public override bool IsAllPopupClose => !Busy;
        public override IReadOnlyList<int> ListLimitedOfferPackAvailable => Offers;
        public override void CallQueue() => Queues++;
        public override void OpenBonusLevelUp(int oldLevel, int newLevel, (int Stamina, int Soul) paid) => Bonuses.Add((oldLevel, newLevel));
        public override void AddValueToQuest(QuestType type, int valueAdd, int target) => Quests.Add((type, valueAdd, target));

        public override bool OpenNotification(string text)
        {
            // A refused text is not recorded, so Said holds only those that were accepted.
            if (Busy) return false;
            Said.Add(text);
            return true;
        }
    }

    protected sealed class Listener : Statistics
    {
        public readonly List<string> Heard = [];

        public override void LogLevelUp(int level) => Heard.Add($"level {level}");
        /// <summary>
        /// Joins the name and its arguments with blanks, for example "EventBuyItemByInGameMoney
        /// Skin_3"; without arguments only the name remains.
        /// </summary>
        public override void LogEventUserBehaviour(string eventName, params object[] args) => Heard.Add(string.Join(' ', [eventName, .. args]));
        public override void LogBuyShopItem(TypeTabShop tab, int itemId) => Heard.Add($"shop {tab} {itemId}");
        public override void LogEventIAPItemSuccess(ItemTypeBuy type, int itemId, string typeShop) => Heard.Add($"bought {type} {itemId} {typeShop}");
    }
}

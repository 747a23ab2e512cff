using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>An enemy in a match. Its object is reused: each life begins with <see cref="OnSpawn"/>. It faces left by default.</summary>
public partial class EnemyController : BaseCharacterController, ITouchListener, ICountedEnemy
{
    // ---- identity

    public string initName = "", initDes = "";
    public bool isBoss;
    /// <summary>Whether it is a special enemy: larger and stronger, with more rewards.</summary>
    public bool isSpecial;
    /// <summary>Whether its death doesn't count.</summary>
    public bool dontCountDie;
    public bool cantDropGold;
    public bool isPet;
    public TypeSpawnEnemy typeSpawn;
    /// <summary>Whether it is so large that it must stand behind the others.</summary>
    public bool standsBehind;
    /// <summary>Half of the width that heroes can't walk through; 0 for none. Dashes pass.</summary>
    public float solid;
    /// <summary>Width that it needs among other enemies and in front of a hero, if its drawing is much wider than its body; otherwise 0.</summary>
    public float crowdWidth;
    /// <summary>Whether it is large enough to block the ray of a <see cref="DragonHoundEnemy"/>.</summary>
    public bool isWall;
    public int coin_drop;

    // ---- clips, beside those of all characters

    public string a_walk = "", a_getHurt = "", a_fall = "", a_showTime = "", a_other = "";
    public string e_Die = "", e_FootStep = "";
    /// <summary>Animation track of its attacks.</summary>
    public int trackIndexAttack = 1;
    /// <summary>Whether track 0 stays empty while it stands.</summary>
    public bool clearStateWhenIdle;

    // ---- speech: keys of texts

    /// <summary>What it says when it only passes by, and at the clip event "says".</summary>
    public string passingWords = "", lastWords = "";
    EnemySpeech? speech;
    /// <summary>A new enemy begins with a random one of this many variants of a text.</summary>
    const int MaxVariants = 3;
    int lastVariant = -1;
    string lastText = "";

    // ---- entrance

    public bool haveShowTime;
    /// <summary>Whether a special one enters without its clip.</summary>
    public bool dontShowtimeSpecial;
    /// <summary>Whether it moves to <see cref="transRoot"/> after its entrance.</summary>
    public bool posRoot;
    public SceneObject? transRoot;

    // ---- movement

    public bool isFly;
    /// <summary>Whether gravity affects it only after its death.</summary>
    public bool isFlyGra;
    public float flyHeight;
    public float gravityScale = 1;
    /// <summary>Whether it walks backwards.</summary>
    public bool isBackwards;

    // ---- attacks

    public float initRangeAttack, initRangeSee;
    public TypeModeChar typeMode;
    public RangeAttackEnemy[] list_a_attack = [], list_a_attack2 = [];
    /// <summary>Templates of the objects that the steps of its attacks create.</summary>
    public string[] listObjSkill = [];
    /// <summary>Degrees by which it aims above its target.</summary>
    public float lob = 15;
    public bool isLoopAnim;
    public Vector2 targetShoot;
    public Action? eventShowTimeFinish, eventAttackFinish, eventAnimFinish, beginAttack, onGetHurt;

    // ---- being hit

    public bool isCanFall;
    /// <summary>Lowest probability that a hit knocks it down, and the current one, which grows with each hit.</summary>
    public float fallRate = 0.1f, cumFallRate;
    public bool isFall;
    /// <summary>Whether it gets up where its fall clip has carried the figure.</summary>
    public bool isFallWithX;
    public bool isEventAfterFall;
    public Action? eventAfterFall;
    public bool useVelocityPushBack = true;
    /// <summary>Greatest speed that a hit gives it, horizontal and vertical; and that of the current hit.</summary>
    public Vector2 throwOut, dump_ThrowOut;
    public bool notUseEffect;
    /// <summary>Whether its hits are counted, because they can change its mode.</summary>
    public bool conToChangeMode2;
    public int countHit;

    // ---- joined bodies

    /// <summary>Whether it is the main one of two joined bodies, or the joined one. <see cref="controlerParent"/> is the other body.</summary>
    public bool isParent, isChild;
    public EnemyController? controlerParent;
    public bool isDieWithChild, isUseDamageParent;
    /// <summary>If both are set, only its child areas take hits.</summary>
    public bool haveColliderChild, useColliderChild;

    // ---- objects that it creates

    /// <summary>Whether it can spawn small enemies, and whether hits make it drop an object from which they come.</summary>
    public bool useChildSpawn, useVatRoiRa;
    public SpawnChildEnemy childSpawn = new();
    /// <summary>Template of that object.</summary>
    public string droppedItem = "";
    public int maxHurtToSpawn = 5, countHurt;
    public bool isUseGhost;
    /// <summary>Template of the mark of a special enemy.</summary>
    public string effectSpec = "";
    public SceneObject? animSpec;

    // ---- tags

    public string tagPlayerAttack = PlayerController.TagPlayerAttack, tagPetAttack = PlayerController.TagPetAttack, tagBulletSlow = "BulletSlow",
        tagBuff = "Buff";

    (bool IsBoss, bool IsUncounted) initialFlags;          // from its definition; spawning it as the child of an enemy changes both
    TypeModeChar initialMode;
    Vector2 rootScale = Vector2.One;
    EnemyAIMain? brain;
    float clipOffset;                                      // offset of its looping clips, as a share of their length
    float secondsStanding;
    float width = 0.7f;

    public StatEnemyController statEnemy => (StatEnemyController)stat;
    public EnemySoundController? enemySoundController => soundController as EnemySoundController;
    public EnemyAIMain? Brain => brain ??= Get<EnemyAIMain>();

    /// <summary>An attacking enemy is drawn in front of those who wait, so that players see the attack coming.</summary>
    public override bool isAttack
    {
        get;
        set
        {
            field = value;
            if (skeletonAnimation is { Order: DrawLayers.Enemies or DrawLayers.Enemies + 1 } figure)
                figure.Order = value ? DrawLayers.Enemies + 1 : DrawLayers.Enemies;
        }
    }

    public override bool StrikesWithin(float seconds) =>
        !isDead && Brain is { turn: var turn } && turn.FirstHit < Time.Now + seconds && turn.LastHit > Time.Now;

    /// <summary>The joined part of a main body; null for others.</summary>
    EnemyController? Partner => isParent && controlerParent ? controlerParent : null;

    /// <summary>The attacks of its current mode.</summary>
    public RangeAttackEnemy[] Attacks => typeMode == TypeModeChar.Mode2 ? list_a_attack2 : list_a_attack;

    /// <summary>The figure that speaks for it.</summary>
    protected virtual Figure SpeakingFigure => Object.GetAllInDescendants<Figure>()[^1];

    /// <summary>Shows a text above its head. If there are more texts, with _1, _2 and so on behind the key, they take turns. On a horse, the rider
    /// speaks.</summary>
    /// <param name="speaker">Name of the speaking head, if there are several.</param>
    /// <param name="joinsIn">Whether it may speak while another enemy does.</param>
    public void Say(string key, string speaker = "head", bool joinsIn = false)
    {
        // only one enemy speaks at a time
        if (key == "" || !isBoss && !joinsIn && Battle.Instance.listEnemies.Any(e => e is EnemyController { speech.IsSpeaking: true }))
            return;
        if (key != lastText) { lastText = key; lastVariant = -1; }
        if (lastVariant < 0 && !isBoss) lastVariant = RandNumber.Random(-1, MaxVariants);       // the next one of its kind doesn't begin with the same
        var words = Localize.GetLocalizedString($"{key}_{++lastVariant}");
        if (words == "") { lastVariant = 0; words = Localize.GetLocalizedString(key); }
        if (words == "") return;
        speech ??= SpeakingFigure.Object.Add<EnemySpeech>(s => s.SyllableSpoken = () => enemySoundController?.PlayTalk());
        speech.Speaker = speaker;
        speech.IsAhead = speaker != "head";
        speech.Say(words);
    }

    public override bool IsHuge => isBoss;
    public override bool TakesHits => !(haveColliderChild && useColliderChild);
    /// <summary>Special bosses only pass through, so skills don't aim at them.</summary>
    public override bool IsTargetable => !(isBoss && isSpecial);

    protected internal override SpineController MakeSpine() => EnemySpineController.GetEnemy(this);
    protected internal override TakeDamage MakeTakeDamage() => new EnemyTakeDamage(this);
    protected override void InitLevel() => _level = new EnemyLevel(dataLevel);
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);

    protected override void OnCreate()
    {
        typePlayer = TypeCharacter.Enemy;
        nameChar = initName;
        rootScale = Object.Scale;
        initialFlags = (isBoss, dontCountDie);
        initialMode = typeMode;
        base.OnCreate();
        flipChar = true;
        Turn();
        if (typeAttack == TypeAttack.Shoot && bullet != "") SmartPool.Instance.Preload(bullet, maxInitBullet);
        if (useChildSpawn) childSpawn.Init();
        if (useVatRoiRa) SmartPool.Instance.Preload(droppedItem, 3);
        gravityScale = rigitBody.GravityScale;
        width = Get<BoxShape>()?.Size.X ?? width;
    }

    protected override void OnEnable()
    {
        if (!soundController) Object.Add<EnemySoundController>();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (Partner is { } part) part.dataLevelConfig = dataLevelConfig;
    }
}

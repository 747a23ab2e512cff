using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>An enemy in a match. One body lives many lives: each begins with <see cref="OnSpawn"/>. It looks left unless somebody turns it.</summary>
public partial class EnemyController : BaseCharacterController, ITouched, ICountedEnemy
{
    // ---- who it is

    public string initName = "", initDes = "";
    public bool isBoss;
    /// <summary>Painted over twice: bigger, meaner, better paid.</summary>
    public bool isSpecial;
    /// <summary>Its end counts for nothing.</summary>
    public bool dontCountDie;
    public bool cantDropGold;
    public bool isPet;
    public TypeSpawnEnemy typeSpawn;
    /// <summary>So large that it stands behind the others, or they would not be seen.</summary>
    public bool standsBehind;
    /// <summary>Heroes can't walk through it: half its width. A dash passes.</summary>
    public float solid;
    /// <summary>The room it takes among others and before a hero, if it is drawn much wider than its body.</summary>
    public float elbows;
    /// <summary>Rays end at it.</summary>
    public bool isWall;
    public int coin_drop;

    // ---- its clips beside those that all bodies have

    public string a_walk = "", a_getHurt = "", a_fall = "", a_showTime = "", a_other = "";
    public string e_Die = "", e_FootStep = "";
    /// <summary>The track of its attacks.</summary>
    public int trackIndexAttack = 1;
    /// <summary>Nothing plays below while it stands.</summary>
    public bool clearStateWhenIdle;

    // ---- what it says: keys of texts

    /// <summary>When it only passes by; and when its clip says that it "says" something.</summary>
    public string passingWords = "", lastWords = "";
    Saying? saying;
    /// <summary>So many texts take turns with the first, at most.</summary>
    const int MostTurns = 3;
    int said = -1;
    string saidLast = "";

    // ---- how it enters

    public bool haveShowTime;
    /// <summary>A passing or painted-over one enters without a show.</summary>
    public bool dontShowtimeSpecial;
    /// <summary>After its entrance it stands at <see cref="transRoot"/>.</summary>
    public bool posRoot;
    public SceneObject? transRoot;

    // ---- how it moves

    public bool isFly;
    /// <summary>It doesn't fall as long as it lives.</summary>
    public bool isFlyGra;
    public float flyHeight;
    public float gravityScale = 1;
    /// <summary>It walks with its back ahead.</summary>
    public bool isBackwards;

    // ---- how it fights

    public float initRangeAttack, initRangeSee;
    public TypeModeChar typeMode;
    public RangeAttackEnemy[] list_a_attack = [], list_a_attack2 = [];
    /// <summary>Templates of what its steps put into the world.</summary>
    public string[] listObjSkill = [];
    /// <summary>Degrees by which it aims above its target.</summary>
    public float lob = 15;
    public bool isLoopAnim;
    public Vector2 targetShoot;
    public Action? eventShowTimeFinish, eventAttackFinish, eventAnimFinish, beginAttack, onGetHurt;

    // ---- what hits do to it

    public bool isCanFall;
    /// <summary>The least chance that a hit knocks it down, and the one that has gathered.</summary>
    public float fallRate = 0.1f, cumFallRate;
    public bool isFall;
    /// <summary>After a fall it stands where its clip has carried it.</summary>
    public bool isFallWithX;
    public bool isEventAfterFall;
    public Action? eventAfterFall;
    public bool useVelocityPushBack = true;
    /// <summary>How far a hit throws it, aside and up; and the throw of this hit.</summary>
    public Vector2 throwOut, dump_ThrowOut;
    public bool notUseEffect;
    /// <summary>Hits are counted, to change its mode.</summary>
    public bool conToChangeMode2;
    public int countHit;

    // ---- bodies of several parts

    /// <summary>The main body, or a linked part of one; each knows the other.</summary>
    public bool isParent, isChild;
    public EnemyController? controlerParent;
    public bool isDieWithChild, isUseDamageParent;
    /// <summary>Other areas than its own take the hits.</summary>
    public bool haveColliderChild, useColliderChild;

    // ---- what it brings along

    public bool useChildSpawn, useVatRoiRa;
    public SpawnChildEnemy childSpawn = new();
    /// <summary>Template of what hits knock out of it.</summary>
    public string droppedItem = "";
    public int maxHurtToSpawn = 5, countHurt;
    public bool isUseGhost;
    /// <summary>Template of what marks a special one.</summary>
    public string effectSpec = "";
    public SceneObject? animSpec;

    // ---- tags

    public string tagPlayerAttack = PlayerController.TagPlayerAttack, tagPetAttack = PlayerController.TagPetAttack, tagBulletSlow = "BulletSlow",
        tagBuff = "Buff";

    (bool IsBoss, bool IsUncounted) born;                  // as its text says; a body may have been somebody's child in between
    TypeModeChar bornMode;
    Vector2 rootScale = Vector2.One;
    EnemyAIMain? brain;
    float gait;                                            // the share of a round at which it begins to stand or walk
    float standing;                                        // seconds without a step
    float width = 0.7f;

    public StatEnemyController statEnemy => (StatEnemyController)stat;
    public EnemySoundController? enemySoundController => soundController as EnemySoundController;
    public EnemyAIMain? Brain => brain ??= Get<EnemyAIMain>();

    /// <summary>Whoever strikes is drawn before those who wait: his blow shall be seen coming.</summary>
    public override bool isAttack
    {
        get;
        set
        {
            field = value;
            if (skeletonAnimation is { Order: Bands.Enemies or Bands.Enemies + 1 } figure) figure.Order = value ? Bands.Enemies + 1 : Bands.Enemies;
        }
    }

    public override bool StrikesWithin(float seconds) =>
        !isDead && Brain is { turn: var turn } && turn.First < Time.Now + seconds && turn.Last > Time.Now;

    /// <summary>The linked part of a main body.</summary>
    EnemyController? Partner => isParent && controlerParent ? controlerParent : null;

    /// <summary>The attacks of its mode.</summary>
    public RangeAttackEnemy[] Attacks => typeMode == TypeModeChar.Mode2 ? list_a_attack2 : list_a_attack;

    /// <summary>Whoever speaks for it.</summary>
    protected virtual Figure Talker => Object.GetAllBelow<Figure>()[^1];

    /// <summary>Says a text; if there are more, with _1, _2 and so on behind their key, they take turns. On a horse, the rider speaks.</summary>
    /// <param name="speaker">The head that speaks, if there are several.</param>
    /// <param name="joinsIn">Also if somebody else is speaking.</param>
    public void Say(string key, string speaker = "head", bool joinsIn = false)
    {
        // one after the other
        if (key == "" || !isBoss && !joinsIn && Battle.Instance.listEnemies.Any(e => e is EnemyController { saying.IsSpeaking: true })) return;
        if (key != saidLast) (saidLast, said) = (key, -1);
        if (said < 0 && !isBoss) said = RandNumber.Random(-1, MostTurns);       // the next one of its kind doesn't begin with the same
        var words = Localize.GetLocalizedString($"{key}_{++said}");
        if (words == "") (said, words) = (0, Localize.GetLocalizedString(key));
        if (words == "") return;
        saying ??= Talker.Object.Add<Saying>(s => s.Murmured = () => enemySoundController?.PlayTalk());
        (saying.Speaker, saying.IsAhead) = (speaker, speaker != "head");
        saying.Say(words);
    }

    public override bool IsHuge => isBoss;
    public override bool TakesHits => !(haveColliderChild && useColliderChild);
    public override bool IsWanted => !(isBoss && isSpecial);

    protected internal override SpineController MakeSpine() => EnemySpineController.GetEnemy(this);
    protected internal override TakeDamage MakeTakeDamage() => new EnemyTakeDamage(this);
    protected override void InitLevel() => _level = new EnemyLevel(dataLevel);
    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);

    protected override void OnCreate()
    {
        typePlayer = TypeCharacter.Enemy;
        nameChar = initName;
        (rootScale, born) = (Object.Scale, (isBoss, dontCountDie));
        bornMode = typeMode;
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

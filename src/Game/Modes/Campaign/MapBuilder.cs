using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Builds the map of a campaign stage: scenery, floor, and a row of sections.</summary>
static class MapBuilder
{
    const float StartX = 2.2f, FirstThreshold = 5, Threshold = 2.4f, SpawnDistance = 3.8f, FloorMargin = 40;
    const int PropBand = DrawLayers.Land + 5;

    const int RaidCount = 3;

    public static void Register(Stage stage)
    {
        stage.Templates.RegisterFolder(DataSceneManager.MapFolder, map => Lands().All.Find(text => $"Map{text.Map}" == map) is { } text
            ? () => Build(text, DataSceneManager.Instance.stageId + 1) : null);
        for (int i = 0; i < RaidCount; i++)
            stage.Templates.Register(DataSceneManager.RaidPath(i), () => Build(Lands().Find(Raid.idMap) ?? Lands().All[0], Raid.idStage + 1));

        MapTexts Lands() => stage.Service<MapTexts>();
    }

    static RaidLevel Raid => MapLevelManager.Instance.listRaidMap[DataSceneManager.Instance.mapId].listMapState[DataSceneManager.Instance.stageId];

    /// <summary>Returns the drawings of the next match, scenery and enemies, so that they can be loaded in advance.</summary>
    public static IEnumerable<string> Drawings(Stage stage)
    {
        var match = DataSceneManager.Instance;
        var maps = MapLevelManager.Instance;
        int map = match.isTutorialTryHero ? maps.TutorialMap : match.mapId;
        return Drawings(stage, map, match.stageId, match.isTutorialTryHero ? maps.mapTryHeroTutorials[map] : maps.GetDataStageRaw(map, match.stageId));
    }

    /// <summary>Returns the drawings of the next raid, which uses the scenery of a campaign map.</summary>
    public static IEnumerable<string> RaidDrawings(Stage stage) => Drawings(stage, Raid.idMap, Raid.idStage, Raid);

    static IEnumerable<string> Drawings(Stage stage, int map, int stageId, SpawnPoint level) =>
        [.. Land.Drawings(stage, MapLevelManager.Instance.listAllMap[map].land, HourOf(stage, map, stageId)), .. Drawings(stage, level.listEnemyId.Keys)];

    /// <summary>Returns the drawings of the given enemies.</summary>
    public static IEnumerable<string> Drawings(Stage stage, IEnumerable<int> enemies) =>
        from id in enemies
        let creature = stage.Service<Creatures>().All.FirstOrDefault(c => c.Id == id)
        where creature != null
        let folder = stage.Service<Figures>().FolderOf(creature.Body.figure)
        where folder != null
        select folder;

    /// <summary>The time of day at which the stage takes place.</summary>
    public static TimeOfDay HourOf(Stage stage, int map, int stageId) => stage.Service<MapTexts>().Find(map)?.HourOf(stageId + 1) ?? TimeOfDay.Day;

    /// <param name="stageNumber">Counted from 1.</param>
    public static SceneObject Build(MapText text, int stageNumber)
    {
        var thing = new SceneObject(text.Land);
        Land.Make(text.Land, text.HourOf(stageNumber), thing);
        if (text.Weather.Effect != null) thing.Add<Weather>(w => (w.Effect, w.Every) = text.Weather);
        if (text.FlyingAnimal != "") PutBat(thing, "props/" + text.FlyingAnimal);
        PutFloor(thing, text.Sections.Sum(), text.Ground);
        foreach (var (drawing, x) in text.Props.GetValueOrDefault(stageNumber) ?? [])
            Mark(thing, drawing, x).Add<Prop>(p => { p.Drawing = "props/" + drawing; p.Order = PropBand; });

        var map = thing.Add<ManagerMapPVE>(m => { m.typeGround = text.Ground; m.posStartPlayer = Mark(thing, "start", StartX); });
        var trap = text.Trap == "" ? "" : TrapControl.PathOf(text.Trap);
        float left = 0;
        for (int i = 0; i < text.Sections.Count; i++)
        {
            float right = left + text.Sections[i];
            var section = Mark(thing, "section" + i, 0);
            map.SpawnPoint.Add(section.Add<ManagerTurnSpawnEnemy>(s =>
            {
                s.indexSpawn = i;
                s.objTrap = trap;
                s.Threshold = left + (i == 0 ? FirstThreshold : Threshold);
                PutMarks(s, section, left, right);
                if (i == 0) s.posCollLock.Show();                  // the hero can't walk back out of the map
            }));
            left = right;
        }
        return thing;
    }

    static SceneObject Mark(SceneObject on, string name, float x) => new(name, on) { Position = new(x, 0) };

    static void PutBat(SceneObject thing, string drawing)
    {
        const float high = 3.4f, size = 0.6f;
        var bat = new SceneObject("bat", thing) { Position = new(StartX, high) };
        new SceneObject("look", bat) { Scale = new(size) }.Add<Prop>(p =>
        {
            p.Drawing = drawing + "_0";
            p.Order = PropBand + 1;
            p.IsCentred = true;
        });
        bat.Add<BatController>(b => b.wings = [drawing + "_0", drawing + "_1"]);
    }

    static void PutFloor(SceneObject thing, float end, TypeGround ground)
    {
        var floor = new SceneObject("floor", thing) { Position = new(end / 2, -2), Tag = "ground", Layer = CollisionLayers.Ground };
        floor.Add<BoxShape>(s =>
        {
            s.Size = new(end + 2 * FloorMargin, 4);
            s.Friction = ground == TypeGround.Ice ? MoveIce.Friction : s.Friction;
        });
    }

    /// <summary>Creates the gates and walls of a section, and the positions at which enemies spawn.</summary>
    static void PutMarks(ManagerSpawnEnemyBase s, SceneObject section, float left, float right)
    {
        (s.posGateLeft, s.posGateRight) = (Mark(section, "left gate", left), Mark(section, "right gate", right));
        (s.posSpawnEnemyLeft, s.posSpawnEnemyRight) = (Mark(section, "left entry", left - SpawnDistance), Mark(section, "right entry", right + SpawnDistance));
        for (float x = left + 3; x < right - 2; x += 1.5f) s.listSpawnGround.Add(Mark(section, "ground", x));
        s.posCollLock = Wall(s.posGateLeft, -1);
        s.HellGate = Wall(s.posGateRight, 1);
    }

    /// <summary>Builds a map of a single field that heroes can't leave. With an empty <paramref name="land"/> it has no scenery yet.</summary>
    public static TMap BuildField<TMap, TSpawner>(string land, TimeOfDay hour, float width) where TMap : ManagerMapBase,
        new() where TSpawner : ManagerSpawnEnemyBase, new()
    {
        var thing = new SceneObject(land);
        if (land != "") Land.Make(land, hour, thing);
        PutFloor(thing, width, TypeGround.Normal);
        var field = Mark(thing, "field", 0);
        field.Add<TSpawner>(s =>
        {
            PutMarks(s, field, 0, width);
            s.posCollLock.Show();
            s.HellGate.Show();
        });
        return thing.Add<TMap>(m => m.posStartPlayer = Mark(thing, "start", width / 2));
    }

    static SceneObject Wall(SceneObject gate, int side)
    {
        var wall = new SceneObject("wall", gate);
        wall.Add<GateWall>(w => w.Side = side);
        wall.Hide();
        return wall;
    }
}

/// <summary>Keeps heroes inside a section. Enemies can pass.</summary>
public sealed class GateWall : Component
{
    const float GateDistance = 0.5f;

    /// <summary>1 at the right end of a section, -1 at the left end.</summary>
    public int Side { get; set; }
    /// <summary>Seconds for which the player's hero has run against this wall without a break.</summary>
    public float PushedSeconds { get; private set; }

    protected override void OnUpdate()
    {
        PushedSeconds = Battle.Instance.GetPlayer() is { MoveDir.X: not 0 } own && IsBeyond(own) ? PushedSeconds + Time.Delta : 0;
        foreach (var hero in Battle.Instance.listPlayers) KeepInside(hero as PlayerController);
        KeepInside(Battle.Instance.GetEnemy());
    }

    void KeepInside(PlayerController? hero)
    {
        if (hero is { inputHandler.isDash: false } && IsBeyond(hero)) hero.Object.WorldPosition = new(Edge, hero.positionY);
    }

    float Edge => Object.WorldPosition.X - Side * GateDistance;
    bool IsBeyond(PlayerController hero) => (hero.positionX - Edge) * Side > 0;
}

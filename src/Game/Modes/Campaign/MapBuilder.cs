using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Puts the map of a campaign stage together: scenery, floor, and one section behind the other.</summary>
static class MapBuilder
{
    const float StartX = 2.2f, FirstThreshold = 5, Threshold = 2.4f, Outside = 3.8f, Beyond = 40;
    const int PropBand = Bands.Land + 5;

    public static void Register(Stage stage)
    {
        foreach (var text in MapText.ReadAll(Path.Combine(stage.Options.Content, "stages")))
        {
            foreach (var fault in text.Faults) Journal.Error(fault);
            stage.Templates.Register(DataSceneManager.MapPath(text.Map), () => Build(text, DataSceneManager.Instance.stageId + 1));
        }
    }

    /// <summary>What a map will show: its scenery, and everybody who comes.</summary>
    public static IEnumerable<string> Drawings(Stage stage)
    {
        var (match, maps) = (DataSceneManager.Instance, MapLevelManager.Instance);
        int map = match.isTutorialTryHero ? maps.LessonMap : match.mapId;
        var level = match.isTutorialTryHero ? maps.mapTryHeroTutorials[map] : maps.GetDataStageRaw(map, match.stageId);
        string land = maps.listAllMap[map].land;
        foreach (var drawing in Land.Drawings(stage, land, IsLate(stage, map, match.stageId))) yield return drawing;
        foreach (int id in level.listEnemyId.Keys)
            if (stage.Service<Creatures>().All.FirstOrDefault(c => c.Id == id) is { } creature) yield return FolderOf(stage, creature.Body.figure);
    }

    /// <summary>It is evening in this stage.</summary>
    public static bool IsLate(Stage stage, int map, int stageId) =>
        MapText.ReadAll(Path.Combine(stage.Options.Content, "stages")).Find(t => t.Map == map) is { } text && stageId + 1 >= text.Late;

    static string FolderOf(Stage stage, string figure) =>
        (Directory.Exists(Path.Combine(stage.Options.Content, "art", "bosses", figure)) ? "bosses/" : "monsters/") + figure;

    /// <param name="stageNumber">Counted from 1.</param>
    public static SceneObject Build(MapText text, int stageNumber)
    {
        var thing = new SceneObject(text.Land);
        SceneObject Mark(string name, float x, SceneObject? parent = null, float y = 0) => new(name, parent ?? thing) { Position = new(x, y) };

        Land.Make(text.Land, stageNumber >= text.Late, thing);
        if (text.Weather.Effect != null) thing.Add<Weather>(w => (w.Effect, w.Every) = text.Weather);
        float end = text.Sections.Sum();
        var floor = new SceneObject("floor", thing) { Position = new(end / 2, -2), Tag = "ground", Layer = Layers.Ground };
        floor.Add<BoxShape>(s => (s.Size, s.Friction) = (new(end + 2 * Beyond, 4), text.Ground == TypeGround.Ice ? MoveIce.Friction : s.Friction));
        foreach (var (drawing, x) in text.Props.GetValueOrDefault(stageNumber) ?? [])
            Mark(drawing, x).Add<Prop>(p => (p.Drawing, p.Order) = ("props/" + drawing, PropBand));

        var map = thing.Add<ManagerMapPVE>(m => (m.typeGround, m.posStartPlayer) = (text.Ground, Mark("start", StartX)));
        var trap = text.Trap == "" ? "" : TrapControl.PathOf(text.Trap);
        float left = 0;
        for (int i = 0; i < text.Sections.Count; i++)
        {
            float right = left + text.Sections[i];
            var section = Mark("section" + i, 0);
            map.SpawnPoint.Add(section.Add<ManagerTurnSpawnEnemy>(s =>
            {
                (s.indexSpawn, s.objTrap) = (i, trap);
                s.Threshold = left + (i == 0 ? FirstThreshold : Threshold);
                (s.posGateLeft, s.posGateRight) = (Mark("left gate", left, section), Mark("right gate", right, section));
                (s.posSpawnEnemyLeft, s.posSpawnEnemyRight) = (Mark("left entry", left - Outside, section), Mark("right entry", right + Outside, section));
                for (float x = left + 3; x < right - 2; x += 3) s.listSpawnGround.Add(Mark("ground", x, section));
                s.posCollLock = Wall(s.posGateLeft, -1);
                s.HellGate = Wall(s.posGateRight, 1);
            }));
            left = right;
        }
        return thing;
    }

    static SceneObject Wall(SceneObject gate, int side)
    {
        var wall = new SceneObject("wall", gate);
        wall.Add<GateWall>(w => w.Side = side);
        wall.Hide();
        return wall;
    }
}

/// <summary>Keeps heroes from leaving a section. Enemies pass it.</summary>
public sealed class GateWall : Component
{
    const float Room = 0.5f;

    /// <summary>1 is the right end of a section, -1 the left one.</summary>
    public int Side { get; set; }

    protected override void OnUpdate()
    {
        float edge = Object.WorldPosition.X - Side * Room;
        foreach (var hero in Battle.Now.listPlayers)
            if ((hero.positionX - edge) * Side > 0 && hero is PlayerController { inputHandler.isDash: false }) hero.Object.WorldPosition = new(edge, hero.positionY);
    }
}

using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>The map of a duel. Potions drop onto it at regular intervals.</summary>
public class ManagerMapPVP : ManagerMapBase
{
    /// <summary>The arenas with falling fruit, with falling ice, and with wind.</summary>
    public const int Orchard = 1, Icy = 2, Windy = 3;
    /// <summary>Width of the arena, distance of the heroes from its middle, and the height from which potions drop, just below the health bars.</summary>
    const float ArenaWidth = 12, MiddleDistance = 2.9f, DropHeight = 4.3f;
    /// <summary>Number of potions that are shown with a hint.</summary>
    const int HintedPotions = 2;
    static readonly TextStyle hint = new(26, Face.Display, "#fff3b0", Pigment.Ink, OutlineWidth: 3.6f, Align.Centre);
    static readonly float[] dropPositions = [2, 4, 6, 8, 10];
    static readonly string[] lands = ["duel-screen", "duel-fan", "duel-plate", "duel-window"];

    public SceneObject posGateLeft = null!, posGateRight = null!;
    /// <summary>Start position of the rival.</summary>
    public SceneObject posStartEnemy = null!;
    public SceneObject[] positionDropBonus = [];
    /// <summary>Parent of the scenery.</summary>
    public SceneObject map = null!;

    int droppedPotions;

    public static string LandOf(int mapId) => lands[mapId];
    static string PathOf(int mapId) => $"Map/PVP/Bg{mapId + 1}";

    public static void Register(Stage stage)
    {
        for (int i = 0; i < lands.Length; i++)
        {
            var land = lands[i];
            stage.Templates.Register(PathOf(i), () => Land.Make(land).Object);
        }
    }

    public static ManagerMapPVP Make<T>() where T : ManagerMapPVP, new()
    {
        var field = MapBuilder.BuildField<T, ManagerPVPSpawnEnemy>("", TimeOfDay.Day, ArenaWidth);
        var thing = field.Object;
        SceneObject Mark(string name, float x, float y = 0) => new(name, thing) { Position = new(x, y) };
        var spawner = thing.GetInDescendants<ManagerPVPSpawnEnemy>(hidden: true)!;
        field.posGateLeft = spawner.posGateLeft;
        field.posGateRight = spawner.posGateRight;
        field.map = Mark("scenery", 0);
        field.posStartPlayer.X = ArenaWidth / 2 - MiddleDistance;
        field.posStartEnemy = Mark("other start", ArenaWidth / 2 + MiddleDistance);
        field.positionDropBonus = [.. dropPositions.Select(x => Mark("drop", x, DropHeight))];
        return field;
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetPosCamera();
        (AIBase.leftBox, AIBase.rightBox) = (posGateLeft.WorldPosition.X, posGateRight.WorldPosition.X);
    }

    public override void SetPosCamera() => ManagerStateCamera.Instance?.UpdatePosGate(posGateLeft.WorldPosition.X, posGateRight.WorldPosition.X);

    /// <summary>Shows the scenery of an arena, and starts the timer that drops potions.</summary>
    public virtual void UpdateMap(int mapId)
    {
        ShowMap(mapId);
        After(ManagerPVPMode.TimeDropBonusItem, DropBonusItem, ManagerPVPMode.TimeDropBonusItem);
    }

    protected void ShowMap(int mapId) => Stage.Templates.Make(PathOf(mapId), map);

    public void DropBonusItem()
    {
        if (ManagerModeBase.Instance is not ManagerPVPMode { isGameFinished: false } match)
            return;
        var place = positionDropBonus[RandNumber.Random(0, positionDropBonus.Length)];
        PlayerAI.itemBonus = match.DropBonus(place.WorldPosition, isPVP: true);
        Effects.Show("unwrapped", place.WorldPosition);
        if (droppedPotions++ < HintedPotions) FloatingNumbers.Show(place.WorldPosition - Vector2.UnitY, Localize.GetLocalizedString("catch_cup"), hint);
    }
}

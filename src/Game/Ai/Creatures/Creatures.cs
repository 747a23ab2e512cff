using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>All creatures of the game, read once a stage from content/creatures.</summary>
public sealed class Creatures
{
    readonly CreatureReader reader = CreatureReader.ReadAll(Path.Combine(Stage.Current.Options.Content, "creatures"));

    public Creatures()
    {
        foreach (var fault in reader.Faults) Journal.Error(fault);
    }

    [Offered] internal CreatureReader Reader => reader;
    public IReadOnlyCollection<Creature> All => reader.All;
    public Creature? Find(string name) => reader.Find(name);

    /// <summary>Lets the stage build every enemy as "Enemy/Map1/Half Farmer", and every shot as "Bullet/Thrown Arrow".</summary>
    public static void Register(Stage stage)
    {
        stage.Templates.Register<DoubleCoat>("Effect/DoubleCoat");
        EnemySkillParts.Register(stage);
        HazardParts.Register(stage);
        foreach (var creature in stage.Service<Creatures>().All)
            if (creature.IsShot) stage.Templates.Register("Bullet/" + creature.Name, () => CreatureBuilder.BuildShot(creature));
            else if (creature.Id >= 0) stage.Templates.Register(PathOf(creature), () => CreatureBuilder.Build(creature));
    }

    public static string PathOf(Creature creature) => $"Enemy/Map{creature.Land}/{creature.Name}";
}

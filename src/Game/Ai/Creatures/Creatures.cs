using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>All creatures of the game, read from content/creatures once per stage. Reading starts in the background with the first use.</summary>
public sealed class Creatures
{
    readonly Task<CreatureReader> reading;

    public Creatures()
    {
        var folder = Path.Combine(Stage.Current.Options.Content, "creatures");
        reading = Task.Run(() => Read(folder));
    }

    static CreatureReader Read(string folder)
    {
        var reader = CreatureReader.ReadAll(folder);
        foreach (var fault in reader.Faults) Journal.Error(fault);
        return reader;
    }

    internal CreatureReader Reader => reading.GetAwaiter().GetResult();
    public IReadOnlyCollection<Creature> All => Reader.All;
    public Creature? Find(string name) => Reader.Find(name);

    /// <summary>Registers the templates of all enemies, such as "Enemy/Map1/Half Farmer", and projectiles, such as "Bullet/Thrown Arrow".</summary>
    public static void Register(Stage stage)
    {
        stage.Templates.Register<DoubleCoat>("Effect/DoubleCoat");
        EnemySkillParts.Register(stage);
        HazardParts.Register(stage);
        stage.Templates.RegisterFolder("Bullet/", name => Named(name) is { IsShot: true } shot ? () => CreatureBuilder.BuildShot(shot) : null);
        stage.Templates.RegisterFolder("Enemy/", path => Named(path[(path.IndexOf('/') + 1)..]) is { IsShot: false, Id: >= 0 } enemy
            && path == $"Map{enemy.Land}/{enemy.Name}" ? () => CreatureBuilder.Build(enemy) : null);

        Creature? Named(string name) => stage.Service<Creatures>().Find(name);
    }
}

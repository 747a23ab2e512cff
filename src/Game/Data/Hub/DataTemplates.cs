using Krelo.Engine;

namespace Krelo.Data;

/// <summary>The template of the hub: it comes with all tables read.</summary>
public static class DataTemplates
{
    public static void Register(Templates templates) => templates.Register<ObjectDataManager>("Managers/" + nameof(ObjectDataManager), hub =>
        DataPack.Read(File.ReadAllBytes(Path.Combine(Stage.Current.Options.Content, "data", "tables.bin")), hub));
}

using Krelo.Engine;

namespace Krelo.Data;

/// <summary>Registers the template of <see cref="ObjectDataManager"/>, which loads all baked tables.</summary>
public static class DataTemplates
{
    public static void Register(Templates templates) => templates.Register<ObjectDataManager>("Managers/" + nameof(ObjectDataManager), hub =>
        DataPack.Read(File.ReadAllBytes(Path.Combine(Stage.Current.Options.Content, "data", "tables.bin")), hub));
}

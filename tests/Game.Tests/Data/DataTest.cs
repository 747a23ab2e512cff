/*
 * Gives each test a seeded stage of its own, since xUnit creates a new instance per test,
 * registers the data templates with it, and disposes it when the test ends.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Data;

/// <summary>Base class for tests that need the real content tables.</summary>
public abstract class DataTest : IDisposable
{
    protected readonly Stage stage = new(new() { Seed = 1 });

    protected DataTest() => DataTemplates.Register(stage.Templates);

    protected static ObjectDataManager Data => ObjectDataManager.Instance;

    protected static TextAsset Table(string text) => new("table", text);

    public void Dispose()
    {
        stage.Dispose();
        GC.SuppressFinalize(this);
    }
}

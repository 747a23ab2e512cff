/*
 * Tests the two singleton base classes. SingletonMonoDontDestroy makes its instance from a
 * registered template and keeps it when the scene changes, while SingletonMono makes one on demand
 * that ends with its scene. Change swaps the scene between two looks at Instance, so that a test
 * can compare the objects before and after. The last test searches the assemblies by reflection
 * for static fields that could keep scene objects alive.
 */
using System.Reflection;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class SingletonTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public class Keeper : SingletonMonoDontDestroy<Keeper>;
    /// <summary>
    /// A template may hold a subclass: Keeper.Instance then returns a KeeperService, but the object
    /// is still named after Keeper.
    /// </summary>
    sealed class KeeperService : Keeper;

    public sealed class Host : SingletonMono<Host>
    {
        public bool WasReady;
        /// <summary>
        /// Tells the accepted instance from a rejected duplicate, for which OnReady isn't called.
        /// </summary>
        protected override void OnReady() => WasReady = true;
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Runs one frame after the load, so that the old scene is gone when the method returns.
    /// Without a build action the new scene is empty.
    /// </summary>
    void Change(string scene, Action? build = null)
    {
        stage.Scenes.Register(scene, build ?? (() => { }));
        stage.Scenes.Load(scene);
        stage.Update();
    }

    [Fact]
    public void Global_manager_is_created_from_its_template_and_outlives_scenes()
    {
        Assert.Null(Keeper.Instance);                                           // no template yet, and the result isn't cached
        stage.Templates.Register<KeeperService>("Managers/Keeper");
        var keeper = Keeper.Instance;
        Assert.IsType<KeeperService>(keeper);
        Assert.Equal("(singleton) Keeper", keeper.Object.Name);
        Change("next");
        Assert.Same(keeper, Keeper.Instance);
    }

    [Fact]
    public void Manager_that_was_destroyed_with_its_scene_is_created_again()
    {
        stage.Templates.Register<Keeper>("Managers/Keeper");
        // This keeper is placed in the scene by hand, so Instance finds it and doesn't use the
        // template. It belongs to the scene and is destroyed with it; only then does the template
        // serve to make another.
        Change("first", () => new SceneObject("own").Add<Keeper>());
        var own = Keeper.Instance;
        Assert.Equal("own", own.Object.Name);
        Change("second");
        Assert.True(own.IsDestroyed);
        Assert.False(Keeper.Instance.IsDestroyed);
    }

    [Fact]
    public void Managers_are_available_while_quitting_and_not_created_again()
    {
        stage.Templates.Register<Keeper>("Managers/Keeper");
        var keeper = Keeper.Instance;
        // Starts as keeper and not as null, so that the last check can pass only if Instance
        // really returned null.
        Keeper? atQuit = null, after = keeper;
        stage.Quitting += () => atQuit = Keeper.Instance;
        stage.Quit();
        // The template is still registered here, so a null afterwards shows that quitting itself
        // prevents a new instance.
        keeper.Object.Destroy();
        stage.Update();
        after = Keeper.Instance;
        Assert.Same(keeper, atQuit);
        Assert.Null(after);
    }

    [Fact]
    public void Scene_manager_is_unique_and_ends_with_its_scene()
    {
        // IsNull only asks and creates nothing; reading Instance creates the host.
        Assert.True(Host.IsNull);
        var host = Host.Instance;
        Assert.True(host.WasReady);
        var second = new SceneObject("second").Add<Host>();
        // The first host keeps its place: a second one never becomes ready and is destroyed by the
        // end of the next frame.
        Assert.False(second.WasReady);
        stage.Update();
        Assert.True(second.IsDestroyed);
        Assert.Same(host, Host.Instance);

        Change("next");
        Assert.True(Host.IsNull);
        Assert.NotSame(host, Host.Instance);
    }

    /// <summary>Such objects would never be freed, and a second game in the same process would see them.</summary>
    [Fact]
    public void Static_fields_hold_no_objects_of_a_scene()
    {
        // Open generic types are left out because the types of their fields may not be known yet.
        // Thread-static fields are exempt.
        var fields = new[] { typeof(Stage), typeof(Krelo.Boot.GameParts) }.SelectMany(one => one.Assembly.GetTypes()).Where(type => !type.ContainsGenericParameters)
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(field => !field.IsDefined(typeof(ThreadStaticAttribute), false) && Types(field.FieldType).Any(IsOfScene));
        Assert.Equal([], fields.Select(field => $"{field.DeclaringType}.{field.Name}"));

        // Looks inside generic types at any depth: Dictionary<string, List<SceneObject>> gives
        // string, SceneObject, the list and the dictionary, so the field is found. A delegate
        // gives nothing, so an Action<SceneObject> is allowed.
        static IEnumerable<Type> Types(Type type) => type.IsAssignableTo(typeof(Delegate)) ? [] : type.GetGenericArguments().SelectMany(Types).Append(type);
        static bool IsOfScene(Type type) => type == typeof(SceneObject) || type.IsSubclassOf(typeof(Component));
    }
}

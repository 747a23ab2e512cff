using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Krelo.Engine;

/// <summary>An object of the scene tree: it has a position, children, and components that define its look and behaviour.</summary>
public sealed class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    SceneObject? parent;
    Vector2 position, scale = Vector2.One;
    float angle, depth;
    bool flipped, shown = true, stale = true;
    Matrix3x2 world = Matrix3x2.Identity;

    public SceneObject(string name = "object", SceneObject? parent = null, Stage? stage = null)
    {
        Stage = parent?.Stage ?? stage ?? Stage.Current;
        Name = name;
        if (parent != null) Parent = parent;
        else Stage.Roots.Add(this);
        IsShownInScene = parent?.IsShownInScene ?? true;
    }

    public Stage Stage { get; }
    public string Name { get; set; }
    public string Tag { get; set; } = "";
    /// <summary>Collision layer, from 0 to 31.</summary>
    public int Layer { get; set; }
    /// <summary>Whether the object stays when another scene is loaded.</summary>
    public bool OutlivesScenes { get; set; }
    public bool IsDestroyed { get; internal set; }

    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    // ---- position

    /// <summary>Position relative to the parent. In the world, y points up and a unit is 100 px; in windows, y points down and a unit is 1 px of a 1280 x 720
    /// screen.</summary>
    public Vector2 Position { get => position; set { position = value; MarkMoved(); } }
    public float X { get => position.X; set { position.X = value; MarkMoved(); } }
    public float Y { get => position.Y; set { position.Y = value; MarkMoved(); } }
    /// <summary>Degrees, from the x axis towards the y axis.</summary>
    public float Angle { get => angle; set { angle = value; MarkMoved(); } }
    public Vector2 Scale { get => scale; set { scale = value; MarkMoved(); } }
    /// <summary>Whether the object is mirrored horizontally, as when a figure turns around.</summary>
    public bool IsFlipped { get => flipped; set { flipped = value; MarkMoved(); } }
    /// <summary>Distance from the viewer, relative to the parent: distant objects are drawn first.</summary>
    public float Depth { get => depth; set => depth = value; }
    public float WorldDepth => depth + (parent?.WorldDepth ?? 0);

    public Matrix3x2 World
    {
        get
        {
            if (!stale) return world;
            stale = false;
            var own = Matrix3x2.CreateScale(flipped ? -scale.X : scale.X, scale.Y);
            if (angle != 0) own *= Matrix3x2.CreateRotation(angle * Angles.ToRadians);
            own.Translation = position;
            return world = parent == null ? own : own * parent.World;
        }
    }

    public Vector2 WorldPosition
    {
        get => parent == null ? position : World.Translation;
        set => Position = parent == null ? value : parent.ToLocal(value);
    }

    public Vector2 ToWorld(Vector2 point) => Vector2.Transform(point, World);
    public Vector2 ToLocal(Vector2 point) => Matrix3x2.Invert(World, out var back) ? Vector2.Transform(point, back) : default;

    void MarkMoved()
    {
        if (stale) return;                                 // then all descendants are marked already
        stale = true;
        foreach (var child in children) child.MarkMoved();
    }

    // ---- parent and children

    public SceneObject? Parent
    {
        get => parent;
        set
        {
            if (parent == value) return;
            for (var up = value; up != null; up = up.parent)
                if (up == this) throw new InvalidOperationException($"{Name} can't hang on its own child.");
            bool seen = IsShownInScene, inWindow = seen && GetInAncestors<ScreenRoot>() != null;
            (parent?.children ?? Stage.Roots).Remove(this);
            parent = value;
            (value?.children ?? Stage.Roots).Add(this);
            MarkMoved();
            if (stale) foreach (var child in children) child.MarkMoved();
            Stage.Refresh(this);
            if (seen && IsShownInScene) Renderer.Of(Stage).Moved(this, inWindow);
        }
    }

    /// <summary>Index among the siblings. Later ones are drawn on top.</summary>
    public int Order
    {
        get => (parent?.children ?? Stage.Roots).IndexOf(this);
        set
        {
            var row = parent?.children ?? Stage.Roots;
            row.Remove(this);
            row.Insert(Math.Clamp(value, 0, row.Count), this);
        }
    }

    public void BringToFront() => Order = int.MaxValue;

    /// <summary>The first descendant with this name or path of names, as in "Body/Title"; null if there is none.</summary>
    public SceneObject? Find(string path)
    {
        int slash = path.IndexOf('/');
        var name = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        foreach (var child in children)
            if (name.SequenceEqual(child.Name)) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        if (slash < 0)
            foreach (var child in children)
                if (child.Find(path) is { } found) return found;
        return null;
    }

    // ---- shown and hidden

    /// <summary>Whether the object itself is switched on. It is visible only if its ancestors are, too: see <see cref="IsShownInScene"/>.</summary>
    public bool IsShown => shown;
    public bool IsShownInScene { get; internal set; }

    public void Show(bool show = true)
    {
        if (shown == show || IsDestroyed) return;
        shown = show;
        Stage.Refresh(this);
    }

    public void Hide() => Show(false);

    /// <summary>Destroys the object and its descendants at the end of the frame.</summary>
    public void Destroy() => Stage.Destroy(this);

    /// <summary>False if the object is null or destroyed.</summary>
    public static implicit operator bool([NotNullWhen(true)] SceneObject? thing) => thing is { IsDestroyed: false };

    // ---- components

    /// <summary>Adds a new component. <paramref name="setUp"/> runs before its <see cref="Component.OnCreate"/>.</summary>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Add(component, setUp == null ? null : () => setUp(component));
        return component;
    }

    /// <summary>Adds a component that the caller has created.</summary>
    public T Add<T>(T component) where T : Component
    {
        Add(component, setUp: null);
        return component;
    }

    void Add(Component component, Action? setUp)
    {
        if (component.Object != null) throw new InvalidOperationException($"{component.GetType().Name} already has an object.");
        component.Object = this;
        components.Add(component);
        setUp?.Invoke();
        if (IsShownInScene) Stage.Wake(component);
    }

    internal void Drop(Component component) => components.Remove(component);

    /// <summary>The first component of this type, base type or interface; null if there is none.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found && !component.IsDestroyed) return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first such component of this object or its descendants; null if there is none.</summary>
    /// <param name="hidden">Whether to search hidden children, too.</param>
    public T? GetInDescendants<T>(bool hidden = false) where T : class
    {
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
            if ((hidden || child.shown) && child.GetInDescendants<T>(hidden) is { } found)
                return found;
        return null;
    }

    /// <summary>The first such component of this object or its ancestors; null if there is none.</summary>
    public T? GetInAncestors<T>() where T : class
    {
        for (var at = this; at != null; at = at.parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>All such components of this object and its descendants, in the order of the tree.</summary>
    /// <param name="hidden">Whether to search hidden children, too.</param>
    /// <param name="into">The list to add them to; a new one by default.</param>
    public List<T> GetAllInDescendants<T>(bool hidden = false, List<T>? into = null) where T : class
    {
        into ??= [];
        foreach (var component in components)
            if (component is T found && !component.IsDestroyed) into.Add(found);
        foreach (var child in children)
            if (hidden || child.shown) child.GetAllInDescendants(hidden, into);
        return into;
    }

    public override string ToString() => parent == null ? Name : $"{parent}/{Name}";
}

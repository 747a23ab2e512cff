using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>How the window is opened.</summary>
public sealed record HostOptions
{
    public string Title { get; init; } = "Brushkin Sagas";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>Draws into pictures only: needs no display.</summary>
    public bool Hidden { get; init; }
    /// <summary>Opens as large as the player left it.</summary>
    public bool RemembersWindow { get; init; }
    /// <summary>Says how long its pictures take.</summary>
    public bool SaysFrameTimes { get; init; }
}

/// <summary>The window: lets a stage run at its own pace and shows it.</summary>
public sealed class Host : Game
{
    readonly Stage stage;
    readonly Action open;
    readonly HostOptions options;
    readonly GraphicsDeviceManager graphics;
    int frameRate, pictures;
    double watched;
    Painter? painter;
    InputMethod? method;
    readonly WindowShape? shape;
    readonly FrameTimes? times;
    bool begun, opened, drawn, putAway;

    public Host(Stage stage, Action open, HostOptions options)
    {
        (this.stage, this.open, this.options) = (stage, open, options);
        if (options.Hidden) Display.UseNone();
        graphics = new(this)
        {
            PreferredBackBufferWidth = options.Width, PreferredBackBufferHeight = options.Height,
            PreferredDepthStencilFormat = DepthFormat.None, GraphicsProfile = GraphicsProfile.HiDef, SynchronizeWithVerticalRetrace = !options.Hidden,
        };
        if (options.SaysFrameTimes) times = new();
        IsFixedTimeStep = false;
        MaxElapsedTime = TimeSpan.FromSeconds(5 * Clock.Tick);     // a slow machine doesn't fall ever further behind
        IsMouseVisible = true;
        Window.AllowUserResizing = true;
        Window.Title = options.Title;
        stage.Service<Engine.Screen>().Resize(options.Width, options.Height);
        if (!options.RemembersWindow) return;
        shape = new(Window, graphics, stage.Service<Settings>());
        shape.Restore();
        stage.Service<Engine.Screen>().Resize(graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight);
    }

    public Stage Stage => stage;
    public Painter Painter => painter!;
    /// <summary>A picture is complete, and on the screen if there is one.</summary>
    public event Action? Shown;
    /// <summary>The first picture is there.</summary>
    public event Action? Opened;

    /// <summary>Opens the window, and stays until the game ends. The library needs its time for the window, and has no use for the stage meanwhile:
    /// another thread builds the first scene.</summary>
    public void Play()
    {
        stage.IsSeen = true;
        stage.Lend(Prepare);
        Run();
    }

    /// <summary>All of the first picture that needs no graphics device.</summary>
    void Prepare()
    {
        open();
        stage.Update();
        using var sketch = new Painter(null);              // finds out which signs and letters are needed
        Renderer.Of(stage).Draw(sketch);
        stage.Service<Art>().CutPages();
    }

    protected override void LoadContent()
    {
        painter = new(GraphicsDevice);
        painter.WarmUp();
        stage.TakeBack();
        stage.Provide(GraphicsDevice);
        if (options.Hidden) return;
        var screen = stage.Service<Engine.Screen>();
        screen.Resize(Wide, High);                         // the first picture fills its window, too
        shape?.Watch(screen);
        Listen(stage.Service<Input>(), screen);
        stage.Service<Sound>().TurnOn();
    }

    void Listen(Input input, Engine.Screen screen)
    {
        new Mouse(input, screen).Listen();
        SystemClipboard.Connect(stage.Service<Clipboard>());
        new Keyboard(input) { First = TakeKey }.Listen();
        method = new(input, screen);
        method.Listen();
        Deactivated += (_, _) => input.ReleaseAll();
        Activated += (_, _) => stage.Post(stage.Service<Engine.Screen>().TellReturned);
    }

    protected override void Update(GameTime time)
    {
        if (stage.IsQuitting)
        {
            Exit();
            return;
        }
        if (begun) stage.Advance(time.ElapsedGameTime.TotalSeconds);
        begun = true;                                      // the first picture comes at once
        NoticePutAway();
        if (putAway) SuppressDraw();
        shape?.Follow(stage.Service<Engine.Screen>());
        var focus = stage.Service<Hands>().Focus;
        method?.Follow(focus.AwaitsText, focus.Caret);
        IsMouseVisible = stage.Service<Input>().IsPointerSeen;
        KeepPace(stage.Service<Engine.Screen>().FrameRate);
        if (!IsFixedTimeStep && !options.Hidden) WatchPace(time.ElapsedGameTime.TotalSeconds);
    }

    bool TakeKey(Key key, bool alt)
    {
        if (shape == null || key != Key.F11 && !(key == Key.Enter && alt)) return false;
        var screen = stage.Service<Engine.Screen>();
        screen.IsFull = !screen.IsFull;
        return true;
    }

    void NoticePutAway()
    {
        bool before = putAway;
        putAway = !IsActive && shape is { IsPutAway: true };
        if (putAway == before) return;
        InactiveSleepTime = TimeSpan.FromMilliseconds(putAway ? 50 : 20);      // nobody looks: the game goes on in longer steps
        if (putAway) stage.Service<Engine.Screen>().TellPutAway();
    }

    void KeepPace(int wanted)
    {
        if (wanted == frameRate) return;
        frameRate = wanted;
        IsFixedTimeStep = wanted > 0;
        if (wanted > 0) TargetElapsedTime = TimeSpan.FromSeconds(1.0 / wanted);
        graphics.SynchronizeWithVerticalRetrace = wanted <= 0;
        if (graphics.IsFullScreen)
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (Window.ClientBounds.Width, Window.ClientBounds.Height);
        graphics.ApplyChanges();
    }

    /// <summary>Not every driver waits for the screen. Where it doesn't, the game does, rather than keep the whole machine busy.</summary>
    void WatchPace(double seconds)
    {
        const double TooFast = 1.2;
        pictures++;
        watched += seconds;
        if (watched < 1) return;
        int rate = Display.RefreshRate;
        if (pictures > TooFast * rate * watched) (IsFixedTimeStep, TargetElapsedTime) = (true, TimeSpan.FromSeconds(1.0 / rate));
        (pictures, watched) = (0, 0);
    }

    protected override void Draw(GameTime time)
    {
        if (!options.Hidden) stage.Service<Engine.Screen>().Follow(Wide, High, time.TotalGameTime.TotalSeconds);
        if (!drawn && !options.Hidden) ShowNothing();
        drawn = true;
        Renderer.Of(stage).Draw(painter!);
    }

    /// <summary>Some drivers learn only from a picture how large the window has become: that one would fill a corner.</summary>
    void ShowNothing()
    {
        GraphicsDevice.Clear(Color.Black);
        GraphicsDevice.Present();
    }

    int Wide => GraphicsDevice.PresentationParameters.BackBufferWidth;
    int High => GraphicsDevice.PresentationParameters.BackBufferHeight;

    protected override void EndDraw()
    {
        base.EndDraw();
        times?.Count();
        if (Shown != null)
        {
            var pixel = new Color[1];
            GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), pixel, 0, 1);  // waits until it is painted
            Shown();
        }
        if (!opened) Opened?.Invoke();
        opened = true;
    }

    protected override void OnExiting(object sender, ExitingEventArgs args) => stage.Quit();
}

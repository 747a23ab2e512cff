using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>Options of the game's window.</summary>
public sealed record HostOptions
{
    public string Title { get; init; } = "Brushkin Sagas";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    /// <summary>Renders off screen, which needs no display.</summary>
    public bool Hidden { get; init; }
    /// <summary>Restores the size and state that the window had last time, and saves them when they change.</summary>
    public bool RemembersWindow { get; init; }
    /// <summary>Prints frame times once a second.</summary>
    public bool PrintsFrameTimes { get; init; }
}

/// <summary>The game's window: advances a stage in real time, renders it and feeds it with input.</summary>
public sealed class Host : Game
{
    readonly Stage stage;
    readonly Action open;
    readonly HostOptions options;
    readonly GraphicsDeviceManager graphics;
    int frameRate, countedFrames;
    double countedSeconds;
    Painter? painter;
    InputMethod? method;
    readonly WindowState? windowState;
    readonly FrameTimes? times;
    bool hasUpdated, hasShownFrame, hasDrawn, isMinimised;

    public Host(Stage stage, Action open, HostOptions options)
    {
        this.stage = stage;
        this.open = open;
        this.options = options;
        if (options.Hidden) Display.RenderOffScreen();
        graphics = new(this)
        {
            PreferredBackBufferWidth = options.Width, PreferredBackBufferHeight = options.Height,
            PreferredDepthStencilFormat = DepthFormat.None, GraphicsProfile = GraphicsProfile.HiDef, SynchronizeWithVerticalRetrace = !options.Hidden,
        };
        if (options.PrintsFrameTimes) times = new();
        IsFixedTimeStep = false;
        MaxElapsedTime = TimeSpan.FromSeconds(5 * Clock.Tick);     // a slow machine skips time instead of falling further and further behind
        IsMouseVisible = true;
        Window.AllowUserResizing = true;
        Window.Title = options.Title;
        stage.Service<Engine.Screen>().Resize(options.Width, options.Height);
        if (!options.RemembersWindow) return;
        windowState = new(Window, graphics, stage.Service<Settings>());
        windowState.Restore();
        stage.Service<Engine.Screen>().Resize(graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight);
    }

    public Stage Stage => stage;
    public Painter Painter => painter!;
    /// <summary>Raised after each frame, once it is completely rendered.</summary>
    public event Action? Shown;
    /// <summary>Raised after the first frame.</summary>
    public event Action? Opened;

    /// <summary>Opens the window and runs the game until it ends. The first scene is built on another thread while the window opens.</summary>
    public void Play()
    {
        stage.HasWindow = true;
        stage.RunOnOtherThread(Prepare);
        try { Run(); }
        catch
        {
            windowState?.KeepPointer(false);               // otherwise the crash report's button couldn't be clicked
            throw;
        }
    }

    /// <summary>Does everything for the first frame that needs no graphics device. Runs on another thread.</summary>
    void Prepare()
    {
        open();
        stage.Update();
        using var sketch = new Painter(null);              // a dry run, which collects the sprites and glyphs of the first frame
        Renderer.Of(stage).Draw(sketch);
        stage.Service<Art>().TrimPages();
    }

    protected override void LoadContent()
    {
        painter = new(GraphicsDevice);
        painter.WarmUp();
        stage.WaitForOtherThread();
        stage.Provide(GraphicsDevice);
        if (options.Hidden) return;
        var screen = stage.Service<Engine.Screen>();
        screen.Resize(BufferWidth, BufferHeight);                         // so that the first frame already has the window's real size
        windowState?.Watch(screen);
        Listen(stage.Service<Input>(), screen);
        stage.Service<Sound>().TurnOn();
    }

    void Listen(Input input, Engine.Screen screen)
    {
        new Mouse(input, screen).Listen();
        SystemClipboard.Connect(stage.Service<Clipboard>());
        new Keyboard(input) { Preview = HandleKey }.Listen();
        method = new(input, screen);
        method.Listen();
        Deactivated += (_, _) => input.ReleaseAll();
        Activated += (_, _) => stage.Post(stage.Service<Engine.Screen>().RaiseFocusRegained);
    }

    protected override void Update(GameTime gameTime)
    {
        if (stage.IsQuitting)
        {
            Exit();
            return;
        }
        if (hasUpdated) stage.Advance(gameTime.ElapsedGameTime.TotalSeconds);
        hasUpdated = true;                                      // Prepare has made the first update: render it at once
        CheckMinimised();
        if (isMinimised) SuppressDraw();
        windowState?.ApplyChanges(stage.Service<Engine.Screen>());
        windowState?.KeepPointer(stage.Service<Engine.Screen>().KeepsPointer);
        var focus = stage.Service<WidgetInput>().Focus;
        method?.FollowFocus(focus.AcceptsTyping, focus.Caret);
        IsMouseVisible = stage.Service<Input>().IsPointerVisible;
        ApplyFrameRate(stage.Service<Engine.Screen>().FrameRate);
        if (!IsFixedTimeStep && !options.Hidden) LimitFrameRate(gameTime.ElapsedGameTime.TotalSeconds);
    }

    bool HandleKey(Key key, bool alt)
    {
        if (windowState == null || key != Key.F11 && !(key == Key.Enter && alt)) return false;
        var screen = stage.Service<Engine.Screen>();
        screen.IsFullScreen = !screen.IsFullScreen;
        return true;
    }

    void CheckMinimised()
    {
        bool before = isMinimised;
        isMinimised = !IsActive && windowState is { IsMinimised: true };
        if (isMinimised == before) return;
        InactiveSleepTime = TimeSpan.FromMilliseconds(isMinimised ? 50 : 20);      // while minimised, fewer and longer steps save CPU time
        if (isMinimised) stage.Service<Engine.Screen>().RaiseMinimised();
    }

    void ApplyFrameRate(int targetRate)
    {
        if (targetRate == frameRate) return;
        frameRate = targetRate;
        IsFixedTimeStep = targetRate > 0;
        if (targetRate > 0) TargetElapsedTime = TimeSpan.FromSeconds(1.0 / targetRate);
        graphics.SynchronizeWithVerticalRetrace = targetRate <= 0;
        if (graphics.IsFullScreen)
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (Window.ClientBounds.Width, Window.ClientBounds.Height);
        graphics.ApplyChanges();
    }

    /// <summary>Some drivers ignore vertical sync. If frames come much faster than the screen's refresh rate, limits the frame rate to it.</summary>
    void LimitFrameRate(double seconds)
    {
        const double TooFast = 1.2;
        countedFrames++;
        countedSeconds += seconds;
        if (countedSeconds < 1) return;
        int rate = Display.RefreshRate;
        if (countedFrames > TooFast * rate * countedSeconds)
        {
            IsFixedTimeStep = true;
            TargetElapsedTime = TimeSpan.FromSeconds(1.0 / rate);
        }
        countedFrames = 0;
        countedSeconds = 0;
    }

    protected override void Draw(GameTime gameTime)
    {
        if (!options.Hidden) stage.Service<Engine.Screen>().Follow(BufferWidth, BufferHeight, gameTime.TotalGameTime.TotalSeconds);
        if (!hasDrawn && !options.Hidden) PresentEmptyFrame();
        hasDrawn = true;
        Renderer.Of(stage).Draw(painter!);
    }

    /// <summary>Some drivers notice the window's new size only when a frame is presented. Without this, the first frame would fill only a corner.</summary>
    void PresentEmptyFrame()
    {
        GraphicsDevice.Clear(Color.Black);
        GraphicsDevice.Present();
    }

    int BufferWidth => GraphicsDevice.PresentationParameters.BackBufferWidth;
    int BufferHeight => GraphicsDevice.PresentationParameters.BackBufferHeight;

    protected override void EndDraw()
    {
        base.EndDraw();
        times?.AddFrame();
        if (Shown != null)
        {
            var pixel = new Color[1];
            GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), pixel, 0, 1);  // reading a pixel waits until the frame is rendered
            Shown();
        }
        if (!hasShownFrame) Opened?.Invoke();
        hasShownFrame = true;
    }

    protected override void OnExiting(object sender, ExitingEventArgs args) => stage.Quit();
}

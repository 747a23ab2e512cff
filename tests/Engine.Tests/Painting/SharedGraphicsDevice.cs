using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine.Tests.Painting;

/// <summary>A graphics device without a screen. A process can have only one, on one thread, so all tests share it and wait for each other.</summary>
static class SharedGraphicsDevice
{
    static readonly BlockingCollection<Task> work = [];
    static GraphicsDevice? device;

    static SharedGraphicsDevice()
    {
        if (OperatingSystem.IsLinux()) _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
        new Thread(() => new Holder().Run()) { IsBackground = true }.Start();
    }

    [DllImport("libc")] static extern int setenv(string name, string value, int overwrite);

    public static void Use(Action<GraphicsDevice> action)
    {
        var task = new Task(() => action(device!));
        work.Add(task);
        task.GetAwaiter().GetResult();
    }

    sealed class Holder : Game
    {
        public Holder() => _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef };

        protected override void Update(GameTime gameTime)
        {
            device = GraphicsDevice;
            foreach (var task in work.GetConsumingEnumerable()) task.RunSynchronously();
        }
    }
}

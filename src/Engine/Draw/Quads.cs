using System.Numerics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>Collects quads and draws them in few calls: one for each of the <see cref="QuadBatcher"/> that share a page.</summary>
/// <param name="device">Null before the window is open: then nothing is drawn.</param>
sealed class Quads(GraphicsDevice? device) : IDisposable
{
    internal const int MaxQuads = 8192;                        // quads that the buffers can hold
    const float LeastSolid = 40_000;      // in square units: smaller opaque quads are blended, too, so that they can join the others of their page

    readonly QuadSender? sender = device == null ? null : new(device);
    readonly QuadVertex[] collected = new QuadVertex[MaxQuads * 4], sorted = new QuadVertex[MaxQuads * 4];
    readonly int[] pileOf = new int[MaxQuads];
    readonly QuadBatcher piles = new();
    readonly List<Batch> batches = [];                     // of this frame; the last ones belong to the current piles
    int count, start;                                      // number of collected quads; where they will begin in the vertex buffer
    Matrix3x2 toDevice;
    Vector2 screen;

    /// <summary>Whether axis-aligned and rotated quads go into separate draw calls: see <see cref="Painter.SeparatesRotated"/>.</summary>
    public bool SeparatesRotated { get; set; }

    /// <summary>Number of draw calls in this frame so far.</summary>
    public int Calls { get; private set; }

    /// <param name="toDevice">Transforms screen units into device coordinates.</param>
    /// <param name="screen">The size of the screen in units.</param>
    public void Begin(in Matrix3x2 toDevice, Vector2 screen)
    {
        this.toDevice = toDevice;
        this.screen = screen;
        count = 0;
        start = 0;
        Calls = 0;
        piles.Clear();
        batches.Clear();
    }

    /// <summary>Adds a convex polygon as a fan of quads around its first corner; the last one may be a triangle.</summary>
    /// <param name="solid">Whether the polygon is opaque, so that it can be drawn without blending.</param>
    public void Add(Page page, bool solid, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Xna.Color colour, Xna.Color flatColour)
    {
        if (start + count + at.Length / 2 > MaxQuads) { Flush(); start = 0; }
        Vector2 low = at[0], high = at[0];
        foreach (var p in at) (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        solid = solid && (high.X - low.X) * (high.Y - low.Y) > LeastSolid;
        int before = batches.Count - piles.Count, pile = piles.Put(page, solid, low / screen, high / screen);
        if (before + pile == batches.Count)
        {
            batches.Add(new(page, solid, SeparatesRotated));
            page.IsDrawn = true;
        }
        ref var batch = ref CollectionsMarshal.AsSpan(batches)[before + pile];
        batch.HasFlatColour |= flatColour.A > 0;
        for (int i = 1; i < at.Length - 1; i += 2)
        {
            int v = count * 4, last = Math.Min(i + 2, at.Length - 1);
            Set(v, at[0], uv[0]);
            Set(v + 1, at[i], uv[i]);
            Set(v + 2, at[i + 1], uv[i + 1]);
            Set(v + 3, at[last], uv[last]);
            pileOf[count++] = pile;
            batch.Count++;
            if (QuadVertex.IsBox(collected, v)) batch.AxisAlignedCount++;
        }
        void Set(int v, Vector2 p, Vector2 t) => collected[v] = new(Vector2.Transform(p, toDevice), colour, t, flatColour);
    }

    public void Flush()
    {
        if (count == 0) return;
        var going = CollectionsMarshal.AsSpan(batches)[^piles.Count..];
        int end = start;
        foreach (ref var batch in going)
        {
            batch.Start = end;
            end += batch.Count;
            batch.Count = 0;
        }
        for (int i = 0; i < count; i++)
        {
            ref var batch = ref going[pileOf[i]];
            collected.AsSpan(i * 4, 4).CopyTo(sorted.AsSpan((batch.Start + batch.Count++) * 4));
        }
        if (sender != null) Send(sender, going, start, count);
        Calls += going.Length;
        (start, count) = (end, 0);
        piles.Clear();
    }

    /// <summary>Discards the collected quads, because something will cover all of them.</summary>
    public void Forget()
    {
        batches.RemoveRange(batches.Count - piles.Count, piles.Count);
        piles.Clear();
        count = 0;
    }

    /// <summary>Keeps what follows out of earlier draw calls: see <see cref="Painter.BeginNewCalls"/>.</summary>
    public void BeginNewCalls()
    {
        Flush();
        sender?.Flush();
        batches.Add(default);
    }

    /// <summary>Sends the quads of the last frame again. Measures the least time that drawing it can take.</summary>
    public void Repeat()
    {
        if (sender != null) Send(sender, CollectionsMarshal.AsSpan(batches), 0, start);
    }

    void Send(QuadSender sender, Span<Batch> going, int first, int many)
    {
        sender.Upload(sorted, first, many);
        foreach (ref readonly var batch in going)
            if (batch.Count == 0) sender.Flush();
            else sender.Send(batch, sorted);
    }

    public void Dispose() => sender?.Dispose();
}

using System.Numerics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>Sends quads to the device, many in one call: they gather, and go in <see cref="Piles"/> that share a page.</summary>
sealed class Quads : IDisposable
{
    const int Most = 8192;                                 // that gather
    const float LeastSolid = 40_000;                       // square units: what hides less is blended with the others of its page

    readonly GraphicsDevice device;
    readonly QuadEffect effect;
    readonly SoftwareSpeed speed = new();
    readonly DynamicVertexBuffer vertices;
    readonly IndexBuffer indices;
    readonly Corner[] gathered = new Corner[Most * 4], sorted = new Corner[Most * 4];
    readonly int[] pileOf = new int[Most];
    readonly Piles piles = new();
    readonly List<Batch> batches = [];                     // of this picture; one for each pile stands at the end
    int count, start;                                      // of the quads that gather; where they will lie
    Matrix3x2 toDevice;
    Vector2 screen;

    public Quads(GraphicsDevice device)
    {
        this.device = device;
        effect = new(device);
        vertices = new(device, Corner.Declaration, sorted.Length, BufferUsage.WriteOnly);
        indices = new(device, IndexElementSize.SixteenBits, Most * 6, BufferUsage.WriteOnly);
        var order = new ushort[Most * 6];
        for (int i = 0; i < Most; i++)
        {
            int v = i * 4, o = i * 6;
            (order[o], order[o + 1], order[o + 2], order[o + 3], order[o + 4], order[o + 5]) =
                ((ushort)v, (ushort)(v + 1), (ushort)(v + 2), (ushort)v, (ushort)(v + 2), (ushort)(v + 3));
        }
        indices.SetData(order);
    }

    /// <summary>In the space of the device, with the flat colour that mixes in as far as its alpha says.</summary>
    readonly record struct Corner(Vector2 At, Xna.Color Tint, Vector2 Pixel, Xna.Color Soak)
    {
        public static readonly VertexDeclaration Declaration = new(24,
            new(0, VertexElementFormat.Vector2, VertexElementUsage.Position, 0), new(8, VertexElementFormat.Color, VertexElementUsage.Color, 0),
            new(12, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0), new(20, VertexElementFormat.Color, VertexElementUsage.Color, 1));
    }

    /// <summary>Quads that are drawn in one go; none at all for a division.</summary>
    record struct Batch(Page Page, bool Solid, bool Apart)
    {
        public bool Soaks;
        public int Start, Count, Boxes;                    // boxes: quads that aren't turned
    }

    /// <summary>Large boxes lie among small turned ones, as in a land: each kind is sent by itself.</summary>
    public bool KeepsApart { get; set; }

    /// <summary>Of the picture so far.</summary>
    public int Calls { get; private set; }

    /// <param name="toDevice">Leads there from the units of the screen.</param>
    /// <param name="screen">Its size.</param>
    public void Begin(in Matrix3x2 toDevice, Vector2 screen)
    {
        (this.toDevice, this.screen) = (toDevice, screen);
        (count, start, Calls) = (0, 0, 0);
        piles.Clear();
        batches.Clear();
    }

    /// <summary>A shape of n corners is a row of quads around its first corner; the last one may be half a quad. Solid ones cover
    /// everything below them.</summary>
    public void Add(Page page, bool solid, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Xna.Color colour, Xna.Color soak)
    {
        if (start + count + at.Length / 2 > Most) { Flush(); start = 0; }
        Vector2 low = at[0], high = at[0];
        foreach (var p in at) (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        solid = solid && (high.X - low.X) * (high.Y - low.Y) > LeastSolid;
        int before = batches.Count - piles.Count, pile = piles.Put(page, solid, low / screen, high / screen);
        if (before + pile == batches.Count)
        {
            batches.Add(new(page, solid, KeepsApart));
            page.IsDrawn = true;
        }
        ref var batch = ref CollectionsMarshal.AsSpan(batches)[before + pile];
        batch.Soaks |= soak.A > 0;
        for (int i = 1; i < at.Length - 1; i += 2)
        {
            int v = count * 4, last = Math.Min(i + 2, at.Length - 1);
            Set(v, at[0], uv[0]);
            Set(v + 1, at[i], uv[i]);
            Set(v + 2, at[i + 1], uv[i + 1]);
            Set(v + 3, at[last], uv[last]);
            pileOf[count++] = pile;
            batch.Count++;
            if (IsBox(gathered, v)) batch.Boxes++;
        }
        void Set(int v, Vector2 p, Vector2 t) => gathered[v] = new(Vector2.Transform(p, toDevice), colour, t, soak);
    }

    static bool IsBox(Corner[] corners, int first) => corners[first].At.Y == corners[first + 1].At.Y && corners[first + 1].At.X == corners[first + 2].At.X;

    public void Flush()
    {
        if (count == 0) return;
        var going = CollectionsMarshal.AsSpan(batches)[^piles.Count..];
        int end = start, stride = Corner.Declaration.VertexStride;
        foreach (ref var batch in going) (batch.Start, end, batch.Count) = (end, end + batch.Count, 0);
        for (int i = 0; i < count; i++)
        {
            ref var batch = ref going[pileOf[i]];
            gathered.AsSpan(i * 4, 4).CopyTo(sorted.AsSpan((batch.Start + batch.Count++) * 4));
        }
        vertices.SetData(start * 4 * stride, sorted, start * 4, count * 4, stride, start == 0 ? SetDataOptions.Discard : SetDataOptions.NoOverwrite);
        foreach (ref readonly var batch in going) Send(batch);
        Calls += going.Length;
        (start, count) = (end, 0);
        piles.Clear();
    }

    /// <summary>What gathers now can't be seen: something will cover all of it.</summary>
    public void Forget()
    {
        batches.RemoveRange(batches.Count - piles.Count, piles.Count);
        piles.Clear();
        count = 0;
    }

    /// <summary>What comes next is of another kind, plain boxes or turned ones: see <see cref="SoftwareSpeed"/>.</summary>
    public void Divide()
    {
        Flush();
        speed.HandOver();
        batches.Add(default);
    }

    void Send(in Batch batch)
    {
        device.SetVertexBuffer(vertices);
        device.Indices = indices;
        device.BlendState = batch.Solid ? BlendState.Opaque : BlendState.AlphaBlend;
        device.Textures[0] = null;                         // a page that was written meanwhile may have left its own texture there
        effect.Use(batch.Page, batch.Soaks);
        int helping = batch.Boxes * 2 > batch.Count || batch.Apart ? speed.Helping : batch.Count;
        bool mixed = batch.Apart && batch.Boxes > 0 && batch.Boxes < batch.Count && speed.Helping < int.MaxValue;
        for (int done = 0, many; done < batch.Count; done += many)
        {
            many = Math.Min(helping, batch.Count - done);
            if (mixed) many = Alike(batch.Start + done, many);
            device.DrawIndexedPrimitives(PrimitiveType.TriangleList, (batch.Start + done) * 4, 0, many * 2);
        }
    }

    /// <summary>How many of some quads are of the same kind as the first one.</summary>
    int Alike(int first, int most)
    {
        bool box = IsBox(sorted, first * 4);
        int n = 1;
        while (n < most && IsBox(sorted, (first + n) * 4) == box) n++;
        return n;
    }

    /// <summary>Sends the quads of the last picture again, and nothing else: the least that drawing it can cost.</summary>
    public void Repeat()
    {
        vertices.SetData(0, sorted, 0, start * 4, Corner.Declaration.VertexStride, SetDataOptions.Discard);
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(batches))
            if (batch.Count == 0) speed.HandOver();
            else Send(batch);
    }

    public void Dispose()
    {
        effect.Dispose();
        vertices.Dispose();
        indices.Dispose();
    }
}

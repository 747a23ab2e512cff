using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>A vertex of a quad, in device coordinates. The alpha of FlatColour says how much of it is mixed in.</summary>
readonly record struct QuadVertex(Vector2 At, Xna.Color Tint, Vector2 Pixel, Xna.Color FlatColour)
{
    public static readonly VertexDeclaration Declaration = new(24,
        new(0, VertexElementFormat.Vector2, VertexElementUsage.Position, 0), new(8, VertexElementFormat.Color, VertexElementUsage.Color, 0),
        new(12, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0), new(20, VertexElementFormat.Color, VertexElementUsage.Color, 1));

    /// <summary>Whether the quad that begins at this vertex is axis-aligned.</summary>
    public static bool IsBox(QuadVertex[] corners, int first) =>
        corners[first].At.Y == corners[first + 1].At.Y && corners[first + 1].At.X == corners[first + 2].At.X;
}

/// <summary>Quads that are drawn in one call. An empty batch stands for a call of <see cref="SoftwareRendering.FlushDriver"/>.</summary>
record struct Batch(Page Page, bool Solid, bool IsSeparate)
{
    public bool HasFlatColour;
    public int Start, Count, AxisAlignedCount;
}

/// <summary>Sends quads to the graphics device.</summary>
sealed class QuadSender : IDisposable
{
    readonly GraphicsDevice device;
    readonly QuadEffect effect;
    readonly SoftwareRendering speed = new();
    readonly DynamicVertexBuffer vertices;
    readonly IndexBuffer indices;

    public QuadSender(GraphicsDevice device)
    {
        const int Most = Quads.MaxQuads;
        this.device = device;
        effect = new(device);
        vertices = new(device, QuadVertex.Declaration, Most * 4, BufferUsage.WriteOnly);
        indices = new(device, IndexElementSize.SixteenBits, Most * 6, BufferUsage.WriteOnly);
        var order = new ushort[Most * 6];
        for (int i = 0; i < Most; i++)
        {
            int v = i * 4, o = i * 6;
            order[o] = (ushort)v;
            order[o + 1] = (ushort)(v + 1);
            order[o + 2] = (ushort)(v + 2);
            order[o + 3] = (ushort)v;
            order[o + 4] = (ushort)(v + 2);
            order[o + 5] = (ushort)(v + 3);
        }
        indices.SetData(order);
    }

    /// <summary>Copies the vertices of some quads to the device. The first ones of a frame discard the old contents of the buffer.</summary>
    public void Upload(QuadVertex[] corners, int first, int count)
    {
        int stride = QuadVertex.Declaration.VertexStride;
        vertices.SetData(first * 4 * stride, corners, first * 4, count * 4, stride, first == 0 ? SetDataOptions.Discard : SetDataOptions.NoOverwrite);
    }

    public void Send(in Batch batch, QuadVertex[] corners)
    {
        device.SetVertexBuffer(vertices);
        device.Indices = indices;
        device.BlendState = batch.Solid ? BlendState.Opaque : BlendState.AlphaBlend;
        device.Textures[0] = null;                         // Page.Write may have bound another texture since
        effect.Use(batch.Page, batch.HasFlatColour);
        int helping = batch.AxisAlignedCount * 2 > batch.Count || batch.IsSeparate ? speed.MaxQuadsPerCall : batch.Count;
        bool mixed = batch.IsSeparate && batch.AxisAlignedCount > 0 && batch.AxisAlignedCount < batch.Count && speed.MaxQuadsPerCall < int.MaxValue;
        for (int done = 0, many; done < batch.Count; done += many)
        {
            many = Math.Min(helping, batch.Count - done);
            if (mixed) many = CountSimilar(corners, batch.Start + done, many);
            device.DrawIndexedPrimitives(PrimitiveType.TriangleList, (batch.Start + done) * 4, 0, many * 2);
        }
    }

    /// <summary>The number of consecutive quads that are axis-aligned or rotated like the first one.</summary>
    static int CountSimilar(QuadVertex[] corners, int first, int most)
    {
        bool box = QuadVertex.IsBox(corners, first * 4);
        int n = 1;
        while (n < most && QuadVertex.IsBox(corners, (first + n) * 4) == box) n++;
        return n;
    }

    /// <summary>Calls <see cref="SoftwareRendering.FlushDriver"/>.</summary>
    public void Flush() => speed.FlushDriver();

    public void Dispose()
    {
        effect.Dispose();
        vertices.Dispose();
        indices.Dispose();
    }
}

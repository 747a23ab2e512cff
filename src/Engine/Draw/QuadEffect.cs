using System.Text;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine;

/// <summary>The shaders of quads. The tint, and the flat colour that may be mixed in, are part of the vertices, so that figures in many colours share a draw
/// call.</summary>
sealed class QuadEffect(GraphicsDevice device) : Effect(device, Write())
{
    const string VertexShader = """
        attribute vec4 corner, tint, pixel, soak;
        varying vec4 vTint, vSoak;
        varying vec2 vPixel;
        uniform vec4 posFixup;
        void main()
        {
            vTint = tint;
            vSoak = soak;
            vPixel = pixel.xy;
            gl_Position = vec4(corner.x + posFixup.z, corner.y * posFixup.y + posFixup.w, 0.0, 1.0);
        }
        """;

    const string FragmentHeader = """
        #ifdef GL_ES
        precision mediump float;
        #endif
        uniform sampler2D page;
        varying vec4 vTint, vSoak;
        varying vec2 vPixel;

        """;

    const string PlainShader = FragmentHeader + "void main() { gl_FragColor = texture2D(page, vPixel) * vTint; }";

    const string FlatColourShader = FragmentHeader + """
        void main()
        {
            vec4 colour = texture2D(page, vPixel) * vTint;
            gl_FragColor = vec4(mix(colour.rgb, vSoak.rgb * colour.a, vSoak.a), colour.a);
        }
        """;

    /// <summary>Selects the shader; the one without a flat colour is faster.</summary>
    public void Use(Page page, bool hasFlatColour)
    {
        Parameters[0].SetValue(page.GetTexture(GraphicsDevice));
        CurrentTechnique.Passes[hasFlatColour ? 1 : 0].Apply();
    }

    // ---- MonoGame's format for compiled shaders, written by hand, so that the build needs no shader compiler
    // A newer version of MonoGame may expect another format. Effect.ReadEffect reads it, field by field in this order.

    /// <summary>The version of MonoGame's format.</summary>
    internal const byte Version = 10;

    static byte[] Write()
    {
        const byte openGl = 0, resource = 3, flat = 7;
        var file = new MemoryStream();
        Put(file, FileSignature, Version, openGl, 0x51756164, 0);   // 0x51756164 is an arbitrary key; 0 constant buffers follow
        Put(file, 3);
        PutShader(file, VertexShader, [], [("corner", VertexElementUsage.Position, 0), ("tint", VertexElementUsage.Color, 0),
            ("pixel", VertexElementUsage.TextureCoordinate, 0), ("soak", VertexElementUsage.Color, 1)]);
        PutShader(file, PlainShader, ["page"], []);
        PutShader(file, FlatColourShader, ["page"], []);
        Put(file, 1, resource, flat, "page", "", 0, none, none, 0, 0);
        Put(file, 1, "quads", 0, 2);
        foreach (int colours in new[] { 1, 2 }) Put(file, "", 0, 0, colours, none, none, none);      // no render states: the device keeps its own
        Put(file, FileSignature);
        return file.ToArray();
    }

    const int FileSignature = 'M' | 'G' << 8 | 'F' << 16 | 'X' << 24;
    const byte none = 0;

    static void PutShader(Stream file, string text, string[] samplers, (string Name, VertexElementUsage Usage, int Index)[] attributes)
    {
        Put(file, (byte)(attributes.Length > 0 ? 1 : 0), text.Length);
        file.Write(Encoding.ASCII.GetBytes(text));
        Put(file, (byte)samplers.Length);
        foreach (var name in samplers) Put(file, none, none, none, none, name, none);
        Put(file, none, (byte)attributes.Length);
        foreach (var (name, usage, index) in attributes) Put(file, name, (byte)usage, (byte)index, none, none);
    }

    static void Put(Stream file, params object[] values)
    {
        using var writer = new BinaryWriter(file, Encoding.UTF8, leaveOpen: true);
        foreach (var value in values)
            switch (value)
            {
                case byte small: writer.Write(small); break;
                case int number: writer.Write(number); break;
                case string text: writer.Write(text); break;
            }
    }
}

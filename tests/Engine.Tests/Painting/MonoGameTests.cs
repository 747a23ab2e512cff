/*
 * Looks up by reflection the non-public members of MonoGame that QuadEffect and SoftwareRendering
 * depend on, so that a changed library fails here with a hint and not somewhere in drawing.
 */
using System.Reflection;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Engine.Tests.Painting;

/// <summary>The engine relies on some internals of MonoGame, which another version may have changed.</summary>
public class MonoGameTests
{
    const BindingFlags Internal = BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    [Fact]
    public void MonoGame_reads_the_shader_format_that_QuadEffect_writes()
    {
        var header = typeof(Effect).GetNestedType("MGFXHeader", Internal);
        // Gives null if the type or the field is gone. A comparison with null is false, so the
        // test then fails with its message instead of an exception. GetValue(null) works because
        // the fields are static.
        int? Known(string field) => (int?)header?.GetField(field, Internal)?.GetValue(null);
        Assert.True(QuadEffect.Version >= Known("MGFXMinVersion") && QuadEffect.Version <= Known("MGFXVersion"),
            "Bring QuadEffect.Write in step with what Effect.ReadEffect reads now, or stay with the MonoGame before.");
    }

    [Fact]
    public void Textures_have_a_field_with_their_OpenGL_name() =>
        Assert.True(typeof(Texture).GetField("glTexture", Internal)?.FieldType == typeof(int),
            "SoftwareRendering.NumberOf needs the number that OpenGL gave a texture.");

    [Theory, InlineData("width"), InlineData("height")]
    public void Textures_have_fields_with_their_size(string side) =>
        Assert.True(typeof(Texture2D).GetField(side, Internal)?.FieldType == typeof(int), "SoftwareRendering.MakeBlueFirst lets a texture grow.");
}

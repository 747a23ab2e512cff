/*
 * Fits a 200 x 100 picture into boxes of several sizes and checks that its 2:1 shape is kept, both
 * by the picture's own method and by the helper in UtilityGame.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class PictureFittingTests : IDisposable
{
    readonly Stage stage = new();
    readonly Picture picture;

    public PictureFittingTests()
    {
        picture = new SceneObject("page").Put<Picture>("picture", new(0, 0, 1, 1));
        picture.Sprite = stage.Service<Art>().Paint("200 x 100", new(200, 100), _ => { });
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The tighter side decides: 400 x 50 allows half size, 100 x 50. Without fill the picture
    /// stops at its native size; with it, 800 x 200 doubles it to 400 x 200.
    /// </summary>
    [Theory]
    [InlineData(100, 100, false, 100, 50), InlineData(400, 50, false, 100, 50), InlineData(400, 400, false, 200, 100)]
    [InlineData(400, 400, true, 400, 200), InlineData(800, 200, true, 400, 200)]
    public void Picture_keeps_its_aspect_ratio(int width, int height, bool fill, float w, float h)
    {
        picture.SetNativeSizeUI(width, height, fill);
        Assert.Equal(new(w, h), picture.Size);
    }

    /// <summary>
    /// A side of -1 sets no limit, so (50, -1) gives 50 x 25.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 100, 50), InlineData(-1, 50, 100, 50), InlineData(50, -1, 50, 25), InlineData(900, 900, 200, 100)]
    public void FixSprite_never_enlarges_a_picture(int width, int height, float w, float h)
    {
        UtilityGame.FixSprite(picture, width, height);
        Assert.Equal(new(w, h), picture.Size);
    }
}

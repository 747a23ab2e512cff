using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    /// <summary>Sets a picture to the size of its sprite, scaled down if it exceeds the limits. A limit of -1 means none.</summary>
    [PublicApi] public static void FixSprite(Picture picture, int width, int height)
    {
        if (picture.Sprite is not { } drawing) return;
        float across = MathF.Min(drawing.Size.X, width) / drawing.Size.X, down = MathF.Min(drawing.Size.Y, height) / drawing.Size.Y;
        float scale = width == -1 ? down : height == -1 ? across : MathF.Min(across, down);
        picture.Size = new((int)(drawing.Size.X * scale), (int)(drawing.Size.Y * scale));
    }

    /// <summary>Simulates a click on the button.</summary>
    public static void ClickButton(Button button) => button.Click();
}

public static class PictureFitting
{
    /// <summary>Fits a picture into a box and keeps its aspect ratio. It is scaled up only if <paramref name="fill"/> is set.</summary>
    [PublicApi] public static void SetNativeSizeUI(this Picture picture, int widthMax, int heightMax, bool fill)
    {
        if (picture.Sprite is not { } drawing) return;
        var (width, height) = (drawing.Size.X, drawing.Size.Y);
        float shape = width / height;
        if (shape > (float)widthMax / heightMax)
        {
            if (fill || width > widthMax) (width, height) = (widthMax, widthMax / shape);
        }
        else if (fill || height > heightMax) (width, height) = (shape * heightMax, heightMax);
        picture.Size = new((int)width, (int)height);
    }
}

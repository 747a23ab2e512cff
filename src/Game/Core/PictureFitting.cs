using Krelo.Engine;

namespace Krelo.Core;

public static partial class UtilityGame
{
    /// <summary>Gives a picture the size of its drawing, or less where the room is smaller. A side of -1 has room enough.</summary>
    [Offered] public static void FixSprite(Picture picture, int width, int height)
    {
        if (picture.Sprite is not { } drawing) return;
        float across = MathF.Min(drawing.Size.X, width) / drawing.Size.X, down = MathF.Min(drawing.Size.Y, height) / drawing.Size.Y;
        float scale = width == -1 ? down : height == -1 ? across : MathF.Min(across, down);
        picture.Size = new((int)(drawing.Size.X * scale), (int)(drawing.Size.Y * scale));
    }

    /// <summary>Does what a click on the button does.</summary>
    public static void ClickButton(Button button) => button.Click();
}

public static class PictureFitting
{
    /// <summary>Fits a picture into a box, its shape kept. Only <paramref name="fill"/> makes it larger than it was drawn.</summary>
    [Offered] public static void SetNativeSizeUI(this Picture picture, int widthMax, int heightMax, bool fill)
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

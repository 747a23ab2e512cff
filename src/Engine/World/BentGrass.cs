namespace Krelo.Engine;

/// <summary>How far figures that run through the grass have bent it, along the ground. It springs back and overshoots a little.</summary>
public sealed class BentGrass
{
    const int Cells = 128;                                 // more than two screens wide: farther away, the grass has long straightened up
    const float Cell = 24, Stiffness = 75, Drag = 4.5f;    // Cell is in px; one swing takes three quarters of a second

    readonly float[] bent = new float[Cells], speed = new float[Cells];
    bool moves;

    /// <summary>How far the grass is bent at a position in px: -1 is flat to the left, 1 flat to the right.</summary>
    public float At(float x)
    {
        if (!moves) return 0;
        float cell = x / Cell, first = MathF.Floor(cell);
        float left = bent[(int)first & Cells - 1], right = bent[(int)first + 1 & Cells - 1];
        return left + (right - left) * (cell - first);
    }

    /// <summary>Bends the grass in the direction in which feet pass.</summary>
    public void Press(float x, float by, int reach = 1)
    {
        moves = true;
        int middle = (int)MathF.Round(x / Cell);
        for (int i = -reach; i <= reach; i++)
        {
            ref float cell = ref bent[middle + i & Cells - 1];
            float wish = by / (1 + 0.4f * Math.Abs(i));
            if (MathF.Abs(cell) < MathF.Abs(wish) || cell * wish < 0) cell += (wish - cell) * 0.35f;
        }
    }

    /// <summary>Blows the grass to both sides, where something heavy has landed.</summary>
    public void Land(float x, float by)
    {
        moves = true;
        int middle = (int)MathF.Round(x / Cell);
        for (int i = -4; i <= 4; i++)
            if (i != 0) speed[middle + i & Cells - 1] += Math.Sign(i) * by * 16 / (1 + 0.3f * Math.Abs(i));
    }

    public void Advance(float time)
    {
        if (!moves || time <= 0) return;
        float most = 0;
        for (int i = 0; i < Cells; i++)
        {
            speed[i] += (-Stiffness * bent[i] - Drag * speed[i]) * time;
            bent[i] = Math.Clamp(bent[i] + speed[i] * time, -1, 1);
            most = MathF.Max(most, MathF.Abs(bent[i]) + MathF.Abs(speed[i]) * 0.1f);
        }
        moves = most > 0.003f;
        if (moves) return;
        Array.Clear(bent);
        Array.Clear(speed);
    }
}

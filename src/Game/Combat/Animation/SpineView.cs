using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The names of a character's clips.</summary>
public class SpineView : Component
{
    Figure? _skeleton;

    public Figure? skeleton => _skeleton ??= Get<Figure>();

    public float Speed
    {
        set
        {
            if (skeleton) skeleton.Rate = value;
            else Log.Error("Skeleton Cant be null");
        }
    }
}

/// <summary>One attack of a combo: its clip and its sounds.</summary>
public sealed record AnimAttack(string name_anim, params string[] anim_sound);

/// <summary>A combo: attacks that follow each other.</summary>
public sealed class AnimAttacks(params AnimAttack[] anim)
{
    public readonly AnimAttack[] anim = anim;
    /// <summary>Index of the next attack.</summary>
    public int index;
}

/// <summary>The attack out of a jump: it starts, loops while the hero falls, and ends on the ground.</summary>
public sealed class AnimJumpAttack
{
    public string a_start = "", a_middle = "", a_landing = "";
    public string[] anim_sound = [];
    /// <summary>Velocity of the hero from the start of the attack, when facing right.</summary>
    public Vector2 moveWhenAttack;
    public float defaultSpeed = 1;
    /// <summary>Whether the attack lasts until the hero lands and has a landing clip.</summary>
    public bool jumpLand;
    /// <summary>Factor on the damage, 0 to 1.</summary>
    public float damgeReduce = 1;
}

/// <summary>The names of a hero's clips, as the figure file lists them.</summary>
public class PlayerSpineView : SpineView
{
    public AnimAttacks[] animAttacks = [];
    public AnimJumpAttack animJumpAttack = new();
    public string a_start = "", a_dash = "", a_getHurt = "", a_jump = "", a_jump_fall = "", a_jump_land = "";

    /// <summary>Reads the clip names from the figure file. The last attack of each combo gets the sounds in <paramref name="heavyAttackSounds"/>, the others those in
    /// <paramref name="attackSounds"/>.</summary>
    public virtual void Read(FigureKind kind, string[] attackSounds, string[] heavyAttackSounds)
    {
        a_start = kind.Role(nameof(a_start));
        a_dash = kind.Role(nameof(a_dash));
        a_getHurt = kind.Role(nameof(a_getHurt));
        a_jump = kind.Role(nameof(a_jump));
        a_jump_fall = kind.Role(nameof(a_jump_fall));
        a_jump_land = kind.Role(nameof(a_jump_land));
        animAttacks = ReadCombos(kind, nameof(animAttacks), attackSounds, heavyAttackSounds);
        animJumpAttack = ReadJumpAttack(kind, nameof(animJumpAttack), heavyAttackSounds);
    }

    protected static AnimAttacks[] ReadCombos(FigureKind kind, string role, string[] attackSounds, string[] heavyAttackSounds)
    {
        var all = new AnimAttacks[kind.CountRoles(role)];
        for (int i = 0; i < all.Length; i++)
        {
            var chain = kind.Roles($"{role}/{i}");
            all[i] = new([.. chain.Select((name, at) => new AnimAttack(name, at == chain.Count - 1 ? heavyAttackSounds : attackSounds))]);
        }
        return all;
    }

    protected static AnimJumpAttack ReadJumpAttack(FigureKind kind, string role, string[] heavyAttackSounds)
    {
        string Part(string part) => kind.Role($"{role}/{part}");
        var landing = Part("a_landing");
        return new() { a_start = Part("a_start"), a_middle = Part("a_middle"), a_landing = landing, jumpLand = landing != "", anim_sound = heavyAttackSounds };
    }
}

/// <summary>The names of a sword hero's clips.</summary>
public sealed class SlashSpineView : PlayerSpineView;

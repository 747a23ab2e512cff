namespace Krelo.Spare;

/// <summary>Names of the animation clips of a dragon's child.</summary>
public sealed class DragonChild
{
    public string a_idle = "", a_apear = "", a_die = "", a_attack_bite = "", a_attack_range = "";
}

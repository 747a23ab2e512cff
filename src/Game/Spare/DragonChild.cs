namespace Krelo.Spare;

/// <summary>The names of the clips of a dragon's child, to be kept as a record.</summary>
public sealed class DragonChild
{
    public string a_idle = "", a_apear = "", a_die = "", a_attack_bite = "", a_attack_range = "";
}

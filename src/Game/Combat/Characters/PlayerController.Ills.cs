namespace Krelo.Combat;

/// <summary>Reports slowness and stuns of the hero to <see cref="Ills"/>, which shows them.</summary>
public partial class PlayerController
{
    Ills? _ills;

    public Ills ills => _ills ??= Object.GetOrAdd<Ills>();

    protected override float Pace => base.Pace * ills.Pace;

    public override void ChangeSpeedInDuration(float ratioSpeed, float time)
    {
        base.ChangeSpeedInDuration(ratioSpeed, time);
        if (ratioSpeed < 1) ills.Begin(Ill.Slow, this, time);
    }

    protected override void BeginStun(float timeStun)
    {
        base.BeginStun(timeStun);
        ills.Begin(Ill.Dazed, this, timeStun);
    }

    public override void EndStun()
    {
        base.EndStun();
        ills.End(Ill.Dazed, this);
    }
}

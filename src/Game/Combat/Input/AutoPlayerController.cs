
namespace Krelo.Combat;

/// <summary>Plays a hero in the player's place, as far as it is switched on. This one wants nothing: its hero stands until somebody presses a key.</summary>
public class AutoPlayerController
{
    public bool isAutoAttack, isAutoSkill;

    public bool IsAuto => isAutoAttack || isAutoSkill;
    public virtual float MoveInput => 0;
    public virtual bool IsAttack => false;
    public virtual bool IsJump => false;
    /// <summary>0 to 3 are the skills, 4 is the dash, -1 is nothing.</summary>
    public virtual int SkillInput => -1;

    public static AutoPlayerController GetInstance(PlayerController hero) => hero.Kind.MakeAutoPlayer(hero);
    public virtual void Update(float deltaTime) { }
}

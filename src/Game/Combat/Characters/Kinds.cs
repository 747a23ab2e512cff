namespace Krelo.Combat;

/// <summary>The sides of a fight: a hero, an enemy, a pet.</summary>
public enum TypeCharacter { Actor, Enemy, Pet }

/// <summary>How a character fights; only shooters fire.</summary>
public enum TypeAttack { Normal, Shoot, Slash }

/// <summary>How a character moves at the moment.</summary>
public enum TypeMove { Idle, Walk, Run, Truot, None }

/// <summary>What drives the speed of a character's clips.</summary>
public enum SpeedType { DefaultSpeed, NormalSpeed, AttackSpeed }

namespace Krelo.Ai;

/// <summary>Where an enemy comes from.</summary>
public enum TypeSpawnEnemy { LEFT_RIGHT, TOP, BOTTOM, GROUND, GATE, POSPLAYER }

/// <summary>Which of its two lists of attacks an enemy uses.</summary>
public enum TypeModeChar { Mode1, Mode2 }

/// <summary>Normal enemies move about; Tru is stationary: it stands still and attacks.</summary>
public enum TypeEnemyAI { Normal, Tru }

/// <summary>What the aura of another enemy gives.</summary>
public enum TypeEnemyBuff { None, Speed, Attack }

/// <summary>What a step of an attack does.</summary>
public enum TypeStep
{
    Attack, Wait, MoveBackPlayer, MoveFar, MoveToPoint, RunThrowPlayer, AttackToPlayerPosGround, RunThrowDamage, TelepostToTarget, SetPosZ, TelepostBack,
}

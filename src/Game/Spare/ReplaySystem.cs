/*
 * Keeps a list of the opponent's runs and skills, each stamped with the counter's value at the
 * time of the call. The counter moves only when IncreaseTime is called or countTime is set, so
 * entries added between two steps share a time. The list stays in time order as long as the
 * counter is never set back.
 */
namespace Krelo.Spare;

/// <summary>An action of a character, and its time.</summary>
public readonly struct RecordData
{
    public readonly int time;
    public readonly ReplaySystem.ActionType type;
    public readonly float value;

    /// <summary>
    /// The first flag that is true decides, in the order move, attack, skill; if none of them is,
    /// the entry is a Jump with value 0. For example, isSkill with skill 2 gives (Skill, 2).
    /// </summary>
    public RecordData(int time, bool isMove, float move, bool isAttack, int attack, bool isSkill, int skill, bool isJump)
    {
        this.time = time;
        (type, value) = isMove ? (ReplaySystem.ActionType.Run, move) : isAttack ? (ReplaySystem.ActionType.Attack, attack)
            : isSkill ? (ReplaySystem.ActionType.Skill, skill) : (ReplaySystem.ActionType.Jump, 0);
    }

    public override string ToString() => UtilityGame.Format("Time: {0}, Type: {1}, Value: {2}", time, type, value);
}

/// <summary>Records the actions of the opponent in a duel.</summary>
public sealed class ReplaySystem
{
    public enum ActionType { Run, Dash, Attack, Jump, Skill }

    public int countTime;
    public List<RecordData> listDataPlayer, listDataEnemy;

    public ReplaySystem() => listDataPlayer = listDataEnemy = [];

    public void IncreaseTime() => countTime++;

    public void AddRunData(bool isEnemy, float move)
    {
        if (!isEnemy) return;
        listDataEnemy.Add(new(countTime, isMove: true, move, isAttack: false, attack: 0, isSkill: false, skill: 0, isJump: false));
        Log.Info(listDataEnemy[^1].ToString());
    }

    public void AddSkillData(bool isEnemy, int skill)
    {
        if (isEnemy) listDataEnemy.Add(new(countTime, isMove: false, move: 0, isAttack: false, attack: 0, isSkill: true, skill, isJump: false));
    }

    public bool IsChanged(List<RecordData> data, float move, bool isAttack, bool isJump) => true;
}

using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>What lessons ask of the rooms beside them.</summary>
public class LessonNeeds
{
    public static LessonNeeds Now => Stage.Current.Service<LessonNeeds>();

    public virtual bool CanUpdateEquipment => false;
    public virtual bool CanUpdateSkill => false;
    public virtual bool CanGlue => false;
}

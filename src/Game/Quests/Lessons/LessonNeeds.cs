using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>What lessons ask of the rooms beside them.</summary>
public class LessonNeeds
{
    public static LessonNeeds Now => Stage.Current.Service<LessonNeeds>();

    public virtual bool CanUpdateEquipment => false;
    public virtual bool CanUpdateSkill => false;
    public virtual bool CanGlue => false;
    /// <summary>Whichever charm the hero taps on, it can be put on.</summary>
    public virtual bool CanWear => true;
}

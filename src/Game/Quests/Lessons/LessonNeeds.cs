using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>What lessons ask of the rooms beside them.</summary>
public class LessonNeeds
{
    public static LessonNeeds Instance => Stage.Current.Service<LessonNeeds>();

    /// <summary>There is gold for a better weapon.</summary>
    public virtual bool CanUpdateEquipment => false;
    /// <summary>The hero could wear something better, and there is no gold for any of it.</summary>
    public virtual bool IsShortOfGold => false;
    /// <summary>The first of his own can be had for gold.</summary>
    public virtual bool CanLearnFirstSkill => false;
    public virtual bool CanGlue => false;
    /// <summary>Whichever charm the hero taps on, it can be put on.</summary>
    public virtual bool CanWear => true;
}

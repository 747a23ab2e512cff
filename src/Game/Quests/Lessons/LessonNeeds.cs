using Krelo.Engine;

namespace Krelo.Quests;

/// <summary>Conditions of tutorials that depend on other subjects. Implemented where those subjects are accessible.</summary>
public class LessonNeeds
{
    public static LessonNeeds Instance => Stage.Current.Service<LessonNeeds>();

    /// <summary>The player can afford a weapon upgrade.</summary>
    public virtual bool CanUpdateEquipment => false;
    /// <summary>Equipment upgrades are available, but none is affordable in gold.</summary>
    public virtual bool IsShortOfGold => false;
    /// <summary>The first skill of the hero can be learned for gold.</summary>
    public virtual bool CanLearnFirstSkill => false;
    /// <summary>Two charms can be combined.</summary>
    public virtual bool CanCombineCharms => false;
    /// <summary>Every charm that the player could select can be worn.</summary>
    public virtual bool CanWear => true;
}

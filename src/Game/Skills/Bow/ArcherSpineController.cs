/*
 * Names the clips of the slide, and links the ends and events of clips to the archer's state.
 * EndAnimation leads the slide from its first clip to its closing clip and then ends the skill,
 * while HandleEvent forwards events for shots and sounds.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>The names of Woad's clips.</summary>
public sealed class ArcherSpineView : PlayerSpineView
{
    /// <summary>The slide, and the shot that ends it.</summary>
    public string a_slide_land = "", a_slide_air = "";

    /// <summary>
    /// The field names serve as role names, so renaming a field changes what is looked up.
    /// </summary>
    public override void Read(FigureKind kind, string[] attackSounds, string[] heavyAttackSounds)
    {
        base.Read(kind, attackSounds, heavyAttackSounds);
        (a_slide_land, a_slide_air) = (kind.Role(nameof(a_slide_land)), kind.Role(nameof(a_slide_air)));
    }
}

/// <summary>Plays Woad's clips, and passes their events on to <see cref="ArcherController"/>.</summary>
public sealed class ArcherSpineController(PlayerController hero, SpineView? view) : PlayerSpineController(hero, view)
{
    public ArcherController archer => (ArcherController)control;
    public ArcherSpineView archerView => (ArcherSpineView)view!;

    public void PlaySkillSlideComboEnd() => SetAnimation(5, archerView.a_slide_air, isLoop: false);

    protected override void EndAnimation(TrackEntry entry)
    {
        // This has to precede the base call: a skill started there sets typeShoot, and a later
        // reset would wipe it out.
        if (entry.Track == 1 && !entry.Loop) archer.typeShoot = ArcherSkillType.Normal;
        base.EndAnimation(entry);                          // a held key may start the next skill here
        if (entry.Track != 5) return;
        if (entry.Name == archerView.a_slide_land) archer.PlaySkillSlideComboEnd();
        else if (entry.Name == archerView.a_slide_air) EndSlide();
    }

    void EndSlide()
    {
        if (archer.isSkill) archer.archerSkills.EndSkill();
        ClearTrack(5);
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        base.HandleEvent(entry, name);
        // Events of a covered entry still reach the base class, but trigger no shot, effect or
        // sound of the archer.
        if (skeletonAnimation.IsCovered(entry)) return;
        archer.ShootEvent(entry.Name, name);
        archer.SoundEvent(entry.Name, name);
    }
}

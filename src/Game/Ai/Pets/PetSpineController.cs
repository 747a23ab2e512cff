/*
 * Starts a companion's clips and turns their ends and events into changes of its state. The end of
 * the entrance lets it act, the end of an attack step frees it for the next one, and the end of
 * the departure gives the object back to the pool. Events in a clip move the object, play
 * footsteps, or go to the companion's clipEvents and, if none matches, to PlayClipEvent.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>The names of a companion's clips, and its attacks.</summary>
public sealed class PetSpineView : SpineView
{
    public RangeAttackEnemy[] list_a_attack = [];
    /// <summary>Clip of its entrance.</summary>
    public string a_start = "";
    /// <summary>Clip event at which the object moves to where the clip has carried the figure.</summary>
    public string e_setPos = "";
}

/// <summary>Plays a companion's clips. Track 0 is movement, 1 attacks, 3 the departure, 4 the entrance.</summary>
public sealed class PetSpineController(BaseCharacterController control, SpineView? view) : SpineController(control, view)
{
    public PetController pet => (PetController)control;
    public PetSpineView? petView => view as PetSpineView;

    public static SpineController GetPet(BaseCharacterController control) => new PetSpineController(control, control.Get<SpineView>());

    /// <summary>
    /// Without attacks it gives 0, for which GetAttack returns null, so that RandomAttack leaves
    /// off.
    /// </summary>
    public int RandomIndexAttack() => petView is { list_a_attack: { Length: > 0 } all } ? RandNumber.Random(0, all.Length) : 0;

    public RangeAttackEnemy? GetAttack(int index) => petView is { list_a_attack: var all } && index >= 0 && index < all.Length ? all[index] : null;

    public void SetAnimShow() => SetAnimation(4, petView?.a_start ?? "", isLoop: false);

    protected override void EndAnimation(TrackEntry entry)
    {
        switch (entry.Track)
        {
            case 0: return;
            case 1: EndAttack(entry); break;
            case 3:
                ClearIfOver(entry);
                pet.SetDeactive();
                break;
            case 4:
                pet.isFinishShowTime = true;
                SetAnimation(0, pet.a_idle, isLoop: true);
                ClearIfOver(entry);
                break;
            default: Log.Error("TrackEntry is not found"); break;
        }
    }

    void EndAttack(TrackEntry entry)
    {
        pet.SetSpeed(SpeedType.DefaultSpeed, 0);           // also deactivates its hit areas
        // Must be false before PetDie below, because IPetDie begins the departure only when no
        // attack is running.
        pet.isAttack = false;
        pet.eventAttackFinish?.Invoke();
        ClearIfOver(entry);
        SetAnimIdle();
        // Its time ran out during the attack: isDead is set, so IPetDie skips its wait and the
        // departure begins.
        if (pet.isDead) pet.PetDie();
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        if (name == petView?.e_setPos && pet.transformPosAnim is { } anchor)
        {
            // Only X is taken over; its own height stays.
            pet.Object.WorldPosition = new(anchor.WorldPosition.X, pet.positionY);
            pet.Object.Depth = PetController.BehindHeroes;
        }
        else if (name == "e_FootStep") pet.petSoundController?.PlayRun();
        else if (!pet.Do(name)) PlayClipEvent(name);
    }
}

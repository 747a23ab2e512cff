using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Movement of an enemy. Its AI sets <see cref="BaseCharacterController.MoveDir"/>: below 0 is ahead, and an amount of more than 1 runs.</summary>
public partial class EnemyController
{
    const float MinMovement = 0.01f, StepBack = 0.3f;
    const float RushFactor = 1.5f;                              // speed factor while the aura of another enemy speeds it up
    const float UnseenFactor = 2;                                 // speed factor off the screen, because players wait for it
    const float RestAfter = 0.08f;      // seconds without movement after which the idle clip starts; bridges the gap between two steps of the AI

    public override void UpdateCharacter(float deltaTime)
    {
        if (isDead || isFall || isStun || IsInHitStop || stat == null) return;
        if (MoveDir.X is < 0 and >= -1 || crowdWidth > 0 && MoveDir.X == 0 && !isAttack && spineController.IsAnimIdle())
            KeepDistance();
        float step = stat.moveSpeed.GetFinal() * (IsInSpeedAura ? RushFactor : 1) * (MoveDir.X < 0 && IsUnseen ? UnseenFactor : 1) * deltaTime;
        float x = MathF.Abs(MoveDir.X), y = isFly ? MathF.Abs(MoveDir.Y) : 0;
        if (x <= MinMovement && y <= MinMovement) StandStill(deltaTime);
        else Walk(x > 1 || y > 1);
        MoveDir *= new Vector2(step * speedEffect, isFly ? step : 1);
        Object.Position += new Vector2(flipChar ? MoveDir.X : -MoveDir.X, MoveDir.Y);
        float floor = Battle.Instance.posStartPlayer.Y;
        if (Object.Y < floor - 1) Object.Y = floor;
    }

    bool IsInSpeedAura => bonusSpeedAtk > 0;

    /// <summary>Whether it is far off the screen, and far away from the hero.</summary>
    bool IsUnseen => !isBoss && Battle.Instance.GetPlayer() is { } hero && MathF.Abs(hero.positionX - positionX) > 10
        && Renderer.Of(Stage).Camera is { } camera && MathF.Abs(camera.Object.WorldPosition.X - positionX) > camera.HalfWidth + 1;

    /// <summary>Lets an enemy that walks up to the hero wait behind those who already stand there, so that all are visible.</summary>
    void KeepDistance()
    {
        if (isFly || isBoss) return;
        float room = 1;
        var all = Battle.Instance.listEnemies;
        bool before = true;                                // at the same place, those earlier in the list go first
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] == this) before = false;
            if (all[i] is not EnemyController other || other == this || other.isDead || other.isFly || other.isBoss)
                continue;
            float ahead = (other.positionX - positionX) * (flipChar ? -1 : 1);
            if (ahead > 0 || ahead == 0 && before) room = MathF.Min(room, ahead / ((NeededWidth + other.NeededWidth) / 2));
        }
        if (crowdWidth > 0 && Battle.Instance.GetPlayer() is { isDead: false } hero && (hero.positionX - positionX) * (flipChar ? -1 : 1) is >= 0 and var gap)
            room = MathF.Min(room, gap / (crowdWidth / 2 + HeroRoom));
        if (room < 1) MoveDir.X = room < 0.6f ? StepBack : 0;
    }

    const float HeroRoom = 0.35f;
    float NeededWidth => crowdWidth > 0 ? crowdWidth : width;

    /// <summary>Direction away from the one that it overlaps most: -1, 1, or 0 if all leave at least this share of the necessary room.</summary>
    internal int DirectionToFreeSpace(float share)
    {
        const float tall = 0.6f, reach = 1.2f;
        int way = 0;
        var all = Battle.Instance.listEnemies;
        bool before = true;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] == this) before = false;
            else if (all[i] is EnemyController { isDead: false, isBoss: false, CanHurt: true } other) Leave(other, other.NeededWidth / 2);
        }
        if (Battle.Instance.GetPlayer() is { isDead: false } hero)
        {
            float gap = hero.positionX - positionX;
            if (MathF.Abs(gap) < reach && MathF.Sign(gap) == way) way = 0;         // the hero blocks this side
            Leave(hero, HeroRoom);
        }
        return way != 0 && EnemyAIMain.GateSide(positionX + way * NeededWidth / 2, margin: 0) == way ? -way : way;

        void Leave(BaseCharacterController who, float neededRoom)
        {
            float away = positionX - who.positionX, near = MathF.Abs(away) / (NeededWidth / 2 + neededRoom);
            if (near >= share || MathF.Abs(positionY - who.positionY) > tall) return;
            share = near;
            way = away > 0 || away == 0 && before ? 1 : -1;
        }
    }

    void Walk(bool fast)
    {
        Partner?.Walk(fast);                               // joined bodies walk in step
        secondsStanding = 0;
        var way = fast ? TypeMove.Run : TypeMove.Walk;
        if (typeMoveChar == way) return;
        typeMoveChar = way;
        var clip = fast ? a_run : a_walk;
        if (!spineController.CheckAnimation(clip)) PlayLoop(clip);
    }

    /// <summary>Starts a looping clip at its own offset, so that enemies don't move in step.</summary>
    void PlayLoop(string clip) => spineController.SetAnimation(0, clip, isLoop: true)?.BeginAt(clipOffset);

    void StandStill(float deltaTime)
    {
        Partner?.StandStill(deltaTime);
        MoveDir.X = 0;
        if (typeMoveChar == TypeMove.None || (secondsStanding += deltaTime) < RestAfter) return;
        typeMoveChar = TypeMove.None;
        if (clearStateWhenIdle) spineController.ClearTrack(0);
        else if (!spineController.IsAnimIdle()) PlayLoop(a_idle);
    }

    // ---- facing

    /// <summary>Turns to the right.</summary>
    public void FlipEnemy() => Face(left: false);
    /// <summary>Turns to the left.</summary>
    public void FlipCharacterAsDefault() => Face(left: true);

    void Face(bool left)
    {
        if (isFall || flipChar == left) return;
        if (delayFlip) Run(FlipLater(left)); else SetFlip(left);
    }

    IEnumerator FlipLater(bool left)
    {
        yield return Wait.FrameEnd;
        SetFlip(left);
    }

    public void Flip() => SetFlip(false);
    public void FlipAsDefault() => SetFlip(true);

    void SetFlip(bool left)
    {
        flipChar = left;
        if (Partner is { } part) part.flipChar = left;
        Turn();
    }

    /// <summary>Mirrors the object. A joined part is mirrored together with its main body.</summary>
    void Turn() => Object.IsFlipped = flipChar != isBackwards && !isChild;

    /// <summary>Turns towards an x position. At the same x it keeps its direction.</summary>
    public void LookAt(float x)
    {
        if (x > positionX) FlipEnemy();
        else if (x < positionX) FlipCharacterAsDefault();
    }
}

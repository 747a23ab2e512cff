using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;
using Krelo.Skills;

namespace Krelo.Tests.Modes;

/// <summary>A simulated player who presses a row of keys again and again. He doesn't react to the fight, except that he walks to the nearest enemy.</summary>
/// <param name="row">J attacks, K jumps, L dashes, U I O P use skills, S uses the next skill in turn, a dot is a pause. A small letter is held until the next
/// key.</param>
sealed class BlindPlayer(Stage stage, string row)
{
    const float InputInterval = 0.2f, PressSeconds = 0.07f, LookInterval = 0.4f;

    static readonly Key[] keys = [Key.U, Key.I, Key.O, Key.P, Key.J, Key.K, Key.L];

    readonly Input input = stage.Service<Input>();
    float time, nextLook;
    int direction, keyIndex = -1, skill;

    public void Play()
    {
        time += Clock.Tick;
        if ((nextLook -= Clock.Tick) <= 0) { nextLook = LookInterval; direction = DirectionToEnemy(Battle.Instance.GetPlayer()!); }
        input.Press(Key.D, direction > 0);
        input.Press(Key.A, direction < 0);
        char key = row[(int)(time / InputInterval) % row.Length];
        if (keyIndex != (keyIndex = (int)(time / InputInterval)) && key == 'S') skill++;
        bool isDown = char.IsLower(key) || time % InputInterval < PressSeconds;
        var wanted = key == 'S' ? keys[skill % 4] : Enum.TryParse<Key>(char.ToUpperInvariant(key).ToString(), out var named) ? named : Key.None;
        foreach (var deed in keys) input.Press(deed, deed == wanted && isDown);
    }

    /// <summary>Returns the direction of the nearest enemy: 1 is right, -1 left, 0 if he is in front of the hero and in reach.</summary>
    public static int DirectionToEnemy(PlayerController hero)
    {
        float near = hero is ShooterController or MageController ? 4 : 1.1f;
        var slip = Battle.Instance.listEnemies.OfType<EnemyController>()
            .Where(one => !one.isDead && one.IsTargetable)
            .MinBy(one => MathF.Abs(one.positionX - hero.positionX));
        if (slip == null) return 1;
        float away = slip.positionX - hero.positionX;
        return MathF.Abs(away) > near || away > 0 == hero.flipChar ? MathF.Sign(away) : 0;
    }
}

/// <summary>A simulated player who only clicks: on the attack button, and on the arrow to the next section as soon as it appears.</summary>
sealed class ClickingPlayer(Stage stage)
{
    const float InputInterval = 0.25f;

    readonly Input input = stage.Service<Input>();
    readonly ControlUIPVE hud = (ControlUIPVE)ManagerModeBase.Instance!.controlUI;
    float time;
    bool hasClickedNext;

    public void Play()
    {
        if ((time -= Clock.Tick) > 0) return;
        time = InputInterval;
        bool isFree = hud.goNext.Object.IsShownInScene;
        input.ClickOn(isFree && !hasClickedNext ? hud.goNext : hud.btnIconAttack);
        hasClickedNext = isFree;
    }
}

/*
 * Adds a boss health bar and a full-size warning to the HUD. BuildMode creates both, and OnStart
 * registers the events that lead to ShowProcessHp, while ShowWarning picks the text for an
 * arriving enemy.
 */
using Krelo.Ai;
using Krelo.Data;

namespace Krelo.MatchUi;

/// <summary>Base of the HUDs that announce bosses and show their health.</summary>
public abstract class ControlUIBossMode : ControlUIModeBase
{
    public ControlUIBossHP processBossHp = null!;
    public ArrivalWarning warningBoss = null!;

    protected override void BuildMode()
    {
        processBossHp = PutTop<ControlUIBossHP>("boss", new(410, 50, 458, 60), b =>
        {
            b.Pivot = new(0.5f, 0);
            b.Build();
        });
        processBossHp.Object.Hide();
        warningBoss = PutWarning(1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        controls = this;
        // All three events must carry an EnemyController. Another type fails in the cast, and null
        // fails in ShowProcessHp.
        foreach (var told in (EventID[])[EventID.SpawnEnemy, EventID.ChangeHero, EventID.ShowHealthBoss])
            this.RegisterListener(told, (_, enemy) => ShowProcessHp((EnemyController)enemy!));
    }

    public override void ShowWarning(EnemyController e)
    {
        // Ordinary and special enemies, special bosses included, get the warning of the base
        // class.
        if (!e.isBoss || e.isSpecial)
        {
            base.ShowWarning(e);
            return;
        }
        // The keys count from 1, so position 0 uses boss_1_warning. A boss outside the list gives
        // -1 and is announced by its name.
        int land = ObjectDataManager.Instance.listBossCollection.IndexOf(e.id);
        if (land >= 0) warningBoss.Show(HudText.Of("warning_boss"), HudText.Of($"boss_{land + 1}_warning"), "boss_appear");
        else warningBoss.Show(HudText.Of("warning_botch"), HudText.Of("warning_botch_line", ObjectDataManager.Instance.GetEnemyNameById(e.id)), "boss_appear");
    }

    /// <summary>Shows the health of a boss or a special enemy. Special bosses only pass through and can't be fought.</summary>
    protected virtual void ShowProcessHp(EnemyController e)
    {
        // Equal flags mean an ordinary enemy (both false) or a special boss (both true).
        if (e.isBoss == e.isSpecial) return;
        processBossHp.Object.Show();
        processBossHp.Init(e);
    }
}

using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.MatchUi;

/// <summary>Base of all HUDs. The match calls it, and it listens to events of the fighters.</summary>
public abstract partial class ControlUIModeBase : Component, IMatchHud
{
    const float LowHealthShare = 0.2f;
    const int LastSeconds = 10;

    /// <summary>The HUD of the current match.</summary>
    public static ControlUIModeBase? controls
    {
        get => Stage.Current.Service<Latest<ControlUIModeBase>>().Current;
        protected set => Stage.Current.Service<Latest<ControlUIModeBase>>().Current = value;
    }

    protected static ManagerModeBase? Match => ManagerModeBase.Instance;
    protected static GameManager Hub => GameManager.Instance;

    // ---- setup

    protected override void OnCreate() => controls = this;

    protected override void OnStart()
    {
        this.RegisterListener(EventID.ChangeHP, (hero, health) => OnChangeHP((PlayerController)hero, (PlayerHealth)health!));
        // a boss that falls off its mount was announced before
        this.RegisterListener(EventID.SpawnEnemy, (from, enemy) => { if (from is not ManagerBoss1) ShowWarning((EnemyController)enemy!); });
        this.RegisterListener(EventID.KillEnemy, (_, enemy) => StoreLastEnemy((EnemyController)enemy!));
        this.RegisterListener(EventID.ComboHit, (_, total) => OnComboHited((int)total!));
        foreach (var coin in new[] { EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeEventCoin })
            this.RegisterListener(coin, (_, _) => { if (Match is { isFinishGame: false }) ShowPurse(); });       // souls were spent on a revival, or bought
    }

    /// <summary>Remembers the last defeated enemy for the result window. Enemies that die after a boss don't replace it.</summary>
    void StoreLastEnemy(EnemyController enemy)
    {
        if (!hasBeatenBoss || enemy.isBoss) { lastEnemy = enemy.skeletonAnimation.Name; hasBeatenBoss = enemy.isBoss; }
    }

    /// <summary>Initializes the HUD for the current match.</summary>
    public virtual void UpdateUI()
    {
        InitIcons();
        lockMoveTouch.IsOn = true;
        TurnOffLoading();
        LoadIconPlayerInGame();
        if (Match is not { } match) return;
        match.PurseChanged -= OnPurseChanged;
        match.PurseChanged += OnPurseChanged;
        ShowPurse();
        foreach (var purse in new[] { lbGold, lbSoul, eventCoinUI }) purse.SkipAnimation();
        eventCoinUI.Object.Show(match.rateDropEventCoin > 0);
        if (match.mController?.stat?.health is PlayerHealth health) OnChangeHP(match.mController, health);
    }

    // ---- hero

    public virtual void OnChangeHP(PlayerController sender, PlayerHealth health)
    {
        float percent = health.GetPercent();
        bloodHurt.ReportHit(SliderHpPlayer.Value - percent);
        SliderHpPlayer.Value = percent;
        bloodHurt.IsWeak = percent is > 0 and < LowHealthShare;
        Span<char> text = stackalloc char[32];
        float most = MathF.Floor(health.GetFinal());       // rounded as in the menu
        WriteNumber(MathF.Min(MathF.Ceiling(health.Hp), most), text, out int length);
        " / ".CopyTo(text[length..]);
        WriteNumber(most, text[(length + 3)..], out int more);
        txtHealth.Set(text[..(length + 3 + more)]);
    }

    static void WriteNumber(float value, Span<char> into, out int length) =>
        length = Numerals.Write((long)value, into);

    public virtual void SetValueEXPProcess(float percent, bool isEnemy)
    {
        SliderEXPPlayer.Value = percent;
        string word = UtilityGame.ExpLocalize;
        Span<char> text = stackalloc char[word.Length + 8];
        word.CopyTo(text);
        text[word.Length] = ' ';
        var digits = Percent.Write(Math.Clamp(percent, 0, 1), text[(word.Length + 1)..]);
        txtExp.Set(text[..(word.Length + 1 + digits.Length)]);
    }

    public virtual void SetTextLevel(int level, bool isEnemy)
    {
        var text = level.ToString();
        if (text == txtLevel.Text) return;
        bool grows = txtLevel.Text != "";
        txtLevel.Text = text;
        if (grows) Tween.Punch(txtLevel.Object.Parent!, 0.35f, 0.25f);
    }

    /// <summary>Sets the hero's portrait, and the icons of his attack, jump and dash.</summary>
    public virtual void LoadIconPlayerInGame()
    {
        int hero = Math.Clamp(Match?.dataHero.h ?? 0, 0, UtilityGame.MAX_HERO - 1);
        IconFaceChar.Hero = hero;
        var signs = Data.ObjectDataManager.Instance.listIconPlayerInGame;
        if (hero >= signs.Count) return;
        foreach (var (button, sign) in new[] { (btnIconAttack, signs[hero].attack), (btnIconJump, signs[hero].jump), (btnIconDash.btnSkill, signs[hero].dash) })
            button.Icon = Paper.Icon(sign.Replace("icons/", ""), button.Width * 0.56f);
    }

    /// <summary>Shows or hides the red edges of the screen.</summary>
    public void ShowBloodHurt(bool show) => bloodHurt.IsHit = show;

    // ---- actions

    public void LoadSkills(IReadOnlyList<Sprite?> icons)
    {
        for (int i = 0; i < btnSkills.Length; i++)
        {
            var icon = i < icons.Count ? icons[i] : null;
            btnSkills[i].InitButton(icon == null, icon);
            if (icon == null) btnSkills[i].LockReason = LockReason(i);
        }
    }

    /// <summary>Positions in the skill tree of the skills that belong to the four buttons.</summary>
    static readonly int[] skillPositions = [1, 4, 13, 19];

    /// <summary>Returns the name of the skill that belongs to the button, and what the hero lacks for it.</summary>
    string LockReason(int place)
    {
        if (Data.ObjectDataManager.Instance.GetSkill<Data.Skill>(Match?.dataHero.h ?? 0, skillPositions[place]) is not { DataLevel: [var first, ..] } skill)
            return "";
        return $"{skill.Name}. {(GameManager.Instance.HeroLv.UILevel < first.nextlv ? UtilityGame.Format(HudText.Of("string_need_level_to_upgrade"), first.nextlv) : HudText.Of("skill_too_far"))}";
    }

    public void SetCoolDownDash(float seconds) => btnIconDash.StartCoolDown(seconds);

    public void SetCoolDownSkill(int index, float seconds)
    {
        if (index >= 0 && index < btnSkills.Length) btnSkills[index].StartCoolDown(seconds);
    }

    public void LockTouch(bool locked) => lockMoveTouch.IsOn = !locked;

    /// <summary>Shows the number of consecutive hits; 0 ends the combo.</summary>
    void OnComboHited(int total)
    {
        if (total < 1) comboHit.Close(); else SetComboText(total);
    }

    void SetComboText(int total)
    {
        comboHit.Open(total);
        var best = GameCounter.Instance.allTimeCounterData;
        best.HighestCombo = Math.Max(best.HighestCombo, total);
    }

    // ---- clock and purse

    public virtual void SetTimeOverState(int minutes, int seconds)
    {
        txtTime.Set(HudText.Time(minutes, seconds, stackalloc char[16]));
        bool last = minutes == 0 && seconds < LastSeconds && Match is not { timeToFinish: 0 };       // without a time limit the clock counts up
        var colour = last ? Pigment.Vermilion.Lighten() : Pigment.White;
        if (txtTime.Colour != colour) txtTime.Colour = colour;
        if (!last || seconds == 0) return;
        Tween.Punch(txtTime.Object, 0.15f, 0.3f);
        Stage.Service<Sound>().PlayOnce("clock_tick");
    }

    void OnPurseChanged(TypeResourcesValue type, int amount) => ShowPurse();

    void ShowPurse()
    {
        if (Match is not { } match) return;
        if (match.isTryingHero)                            // nothing is earned in a trial
        {
            lbGold.Object.Hide();
            lbSoul.Object.Hide();
            return;
        }
        var wallet = ResourcesUtil.Instance;
        lbGold.Count((int)Math.Min(int.MaxValue, wallet.GetResourceGold() + (long)match.Unpaid(TypeResourcesValue.Gold)));
        lbSoul.Count((int)Math.Min(int.MaxValue, wallet.GetResourceSoul() + (long)match.Unpaid(TypeResourcesValue.Soul)));
        eventCoinUI.Count(EventCoins);
    }

    public void SetEventCoin(int eventCoin) => eventCoinUI.UpdateCoin(EventCoins);

    /// <summary>Event coins of the player, including those of this match.</summary>
    int EventCoins => (int)Math.Min(int.MaxValue, ResourcesUtil.Instance.GetResourceEventCoin() + (long)(Match?.Unpaid(TypeResourcesValue.EventCoin) ?? 0));

    // ---- announcements and progress

    public virtual void ShowWarning(EnemyController e)
    {
        if (e is { isBoss: false, isSpecial: true }) warningSpecial.Show(HudText.Of("warning_special"), HudText.Of("warning_special_line"), "special_appear");
    }

    public void SetGoNext(bool show) => goNext.Object.Show(show);
    public virtual void SetCheckPoint(int index) { }

    /// <summary>Fades the picture of the tutorial match out, from 0 to 1.</summary>
    public void ShowTrialFade(float alpha)
    {
        fade ??= Object.Put<PaperGround>("fade", new(0, 0, Screen.MinWidth, Screen.MinHeight), p =>
        {
            p.Anchors = Edges.All;
            p.TakesInput = true;
        });
        fade.Alpha = alpha;
        Stage.Service<Sound>().Play("paint_loop", loop: true, owner: fade);        // sound of a brush
    }

    /// <summary>Shows on the faded screen how the tutorial match has ended, and that its hero was only lent.</summary>
    public void ShowTrialMessage(bool isWon)
    {
        Label Write(string key, float y, TextStyle style) =>
            fade!.Put<Label>(key, new(140, y, Screen.MinWidth - 280, 80), l => l.Style = style).SetTextKey(key);
        Write(isWon ? "trial_won" : "defeat_0", 270, new(46, Face.Display, Pigment.Vermilion, Align: Align.Centre, ShrinkToFit: true)).HopIn();
        Write("trial_lent", 360, new(24, Colour: Pigment.Ink, Align: Align.Centre, Wrap: true)).HopIn(0.4f);
    }
}

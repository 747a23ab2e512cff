/*
 * Combines an action button, a padlock and a cooldown cover in one widget. Build creates the parts
 * and must come first; InitButton then chooses between the button and the padlock. StartCoolDown
 * sets the time and the wedge, and OnUpdate reduces both until the wedge is empty, then flashes
 * and plays the sound. ClearCoolDown ends a cooldown silently.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>A button with a cooldown, which a shrinking wedge shows. A locked one shows a padlock.</summary>
public sealed class ButtonCoolDown : Widget
{
    const float FlashTime = 0.12f;

    public ActionButton btnSkill = null!;
    public Label txtTimeCoolDown = null!;
    public Group imgLockBtn = null!;
    Button lockHint = null!;

    /// <summary>Hint of the padlock.</summary>
    public string LockReason { set => lockHint.Hint = lockHint.DisabledReason = value; }

    public Shade imgCoolDown = null!;
    KeyChip? key;
    /// <summary>Sound at the end of the cooldown; empty for none.</summary>
    public string ReadySound { get; set; } = "";
    public bool isCoolDown;
    public float timeCoolDown, stepCoolDown;

    /// <summary>Covers the button during the cooldown, and flashes at its end.</summary>
    public sealed class Shade : Widget
    {
        CooldownDial? clock;
        Sprite? white;
        /// <summary>
        /// Negative means that there has been no flash yet.
        /// </summary>
        double readySince = -1;

        public float fillAmount;

        public void Flash() => readySince = Stage.Clock.RealNow;

        protected override void Paint(Painter painter, in Matrix3x2 transform)
        {
            (clock ??= new(Width)).Draw(painter, Matrix3x2.CreateTranslation(Area.Centre) * transform, fillAmount, Tint);
            // Falls from 1 to 0 within FlashTime, so 0.06 seconds after the end it is 0.5. It runs
            // on the real clock, whereas the cooldown counts Time.Delta.
            float flash = 1 - (float)(Stage.Clock.RealNow - readySince) / FlashTime;
            if (readySince >= 0 && flash > 0)
                painter.Draw(white ??= HudArt.Flash(Width), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint.Fade(flash));
        }
    }

    public void Build(string action, Colour colour)
    {
        var room = new Box(0, 0, Width, Height);
        btnSkill = this.Put<ActionButton>("button", room, b => { b.Action = action; b.Colour = colour; });
        imgLockBtn = this.Put<Group>("lock", room);
        imgLockBtn.Put<Picture>("hollow", room, p => { p.Sprite = HudArt.LockedButton(Width); p.Fit = PictureFit.Native; });
        imgLockBtn.Put<Picture>("sign", new(Width / 2 - 13, Height / 2 - 13, 26, 26), p =>
        {
            p.Sprite = Paper.Icon("lock", 26);
            p.Tint = Colour.White.Fade(0.6f);
        });
        // An invisible, disabled button that lies over the padlock to carry the hint that
        // LockReason sets.
        lockHint = imgLockBtn.Put<Button>("why", room, b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.TakesFocus = false;
            b.IsDisabled = true;
        });
        imgLockBtn.Object.Hide();
        imgCoolDown = this.Put<Shade>("wedge", room);
        txtTimeCoolDown = this.Put<Label>("left", new(-4, 0, Width + 8, Height), l => l.Style = HudText.OutlinedStyle(21, outlineWidth: 3));
        key = KeyChip.PutOn(this, action);
        ClearCoolDown();
    }

    /// <summary>
    /// A null picture keeps the present icon. A cooldown that is still running is dropped without
    /// flash or sound.
    /// </summary>
    public void InitButton(bool isLock, Sprite? imgBtn)
    {
        imgLockBtn.Object.Show(isLock);
        if (imgBtn != null) btnSkill.Icon = imgBtn;
        btnSkill.Object.Show(!isLock);
        key?.Object.Show(!isLock);
        ClearCoolDown();
    }

    public void StartCoolDown(float valueTime)
    {
        timeCoolDown = valueTime;
        isCoolDown = true;
        // The share of the wedge that goes per second. For 4 seconds it is 0.25, so after one
        // second the wedge is at 0.75 and the text shows 3.0. The time must be above zero for this
        // to make sense.
        stepCoolDown = 1 / valueTime;
        imgCoolDown.fillAmount = 1;
        imgCoolDown.Object.Show();
        txtTimeCoolDown.Object.Show();
        Write();
    }

    /// <summary>
    /// Leaves the wedge object shown, since the same Shade still has to paint the flash after the
    /// cooldown.
    /// </summary>
    public void ClearCoolDown()
    {
        isCoolDown = false;
        imgCoolDown.fillAmount = 0;
        txtTimeCoolDown.Object.Hide();
    }

    protected override void OnUpdate()
    {
        if (!isCoolDown) return;
        imgCoolDown.fillAmount -= stepCoolDown * Time.Delta;
        timeCoolDown -= Time.Delta;
        Write();
        // The wedge decides when the cooldown ends, not timeCoolDown; rounding can make the two
        // differ slightly.
        if (imgCoolDown.fillAmount > 0) return;
        ClearCoolDown();
        imgCoolDown.Flash();
        if (ReadySound != "") Stage.Service<Sound>().PlayOnce(ReadySound);
    }

    /// <summary>
    /// Formats into a stack buffer, so that updating the text in every frame needs no new string.
    /// The time is held at 0 or above, because the last step may overshoot.
    /// </summary>
    void Write()
    {
        Span<char> text = stackalloc char[24];
        if (MathF.Max(0, timeCoolDown).TryFormat(text, out int length, "n1", Numerals.Current))
            txtTimeCoolDown.Set(text[..length]);
    }
}

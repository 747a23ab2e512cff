using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The wheel of fortune at the end of a trick mode match. It turns once. Its result is credited when it starts to turn, and shown when it
/// stops.</summary>
public sealed class ControlSpinTrickMode : AnimatorPanel
{
    public const string keyUnLucky = "unlucky", keyBonus = "bonus";
    const float TurnTime = 5;

    LastWheelView view = null!;

    public Button btnRotate => view.Spin;
    public Button btnBack => view.Leave;
    public bool IsSpinning => view.Wheel.IsSpinning;

    /// <summary>Raised when the wheel has stopped.</summary>
    public event Action? Stopped;
    /// <summary>Raised when the player declines the wheel.</summary>
    public event Action? Left;

    static List<ItemSpinLuckyTrickModeData> Slots => ObjectDataManager.Instance.spinTrickModeData.data;

    protected override void OnCreate()
    {
        view = Object.Add<LastWheelView>(v => v.Build());
        view.Show([.. Slots.Select(slot => slot.type == keyBonus ? slot.GetIntBonus() : 0)]);
        btnRotate.Clicked += Rotate;
        btnBack.Clicked += Leave;
    }

    public override void Open()
    {
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        if (ManagerModeBase.Instance is ManagerTrickMode match) view.Stake.Fill([.. match.Winnings(1).Where(item => item.value > 0).Select(Reward.Of)]);
        OpenPanelOnly();
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        ClosePanelOnly();
    }

    public void Leave()
    {
        if (!btnBack.IsDisabled) Left?.Invoke();
    }

    public void Rotate()
    {
        if (btnRotate.IsDisabled || ManagerModeBase.Instance is not ManagerTrickMode match)
            return;
        btnRotate.IsDisabled = btnBack.IsDisabled = true;
        int slot = ManagerTrickMode.DrawSlot(Slots, RandNumber.Random01() * Slots.Sum(s => s.rate));
        if (Slots[slot].type == keyBonus) match.RewardSpin(Slots[slot].GetIntBonus());
        else match.UnLuckySpin();
        view.Wheel.SpinTo(slot, TurnTime, then: () => Stopped?.Invoke());
    }
}

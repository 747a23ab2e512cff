using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The last wheel of a run. It turns once. What it says is paid when it begins to turn, and told when it stands.</summary>
public sealed class ControlSpinTrickMode : AnimatorPanel
{
    public const string keyUnLucky = "unlucky", keyBonus = "bonus";
    const float TurnTime = 5;

    LastWheelView view = null!;

    public Button btnRotate => view.Spin;
    public Button btnBack => view.Leave;
    public bool IsSpinning => view.Wheel.IsTurning;

    /// <summary>It stands; what it brought can be shown.</summary>
    public event Action? Stopped;
    /// <summary>The player would rather not.</summary>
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
        if (!btnBack.IsGrey) Left?.Invoke();
    }

    public void Rotate()
    {
        if (btnRotate.IsGrey || ManagerModeBase.Instance is not ManagerTrickMode match) return;
        btnRotate.IsGrey = btnBack.IsGrey = true;
        int slot = ManagerTrickMode.DrawSlot(Slots, RandNumber.Random01() * Slots.Sum(s => s.rate));
        if (Slots[slot].type == keyBonus) match.RewardSpin(Slots[slot].GetIntBonus());
        else match.UnLuckySpin();
        view.Wheel.Turn(slot, TurnTime, then: () => Stopped?.Invoke());
    }
}

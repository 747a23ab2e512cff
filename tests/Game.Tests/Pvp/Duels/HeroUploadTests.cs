/*
 * Checks when the hero's data goes to the server and what a change of name does, driving the real
 * menu in the simulated stage. The text in Settings under KeySaveOldData serves as the sign of an
 * upload: the tests wait for it to change, and IsChange compares it with the present hero. Each
 * test calls EnterMenu first, since the uploader and the windows work on the hero prepared there.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Pvp;
using Krelo.Ui;

namespace Krelo.Tests.Pvp;

/// <summary>Keeping the hero and his name up to date on the server.</summary>
public class HeroUploadTests : DuelMenuTest
{
    Settings Settings => stage.Service<Settings>();
    string LastSent => Settings.GetText(ControlUpdatePlayerData.KeySaveOldData());
    static ControlUpdatePlayerData Uploader => ControlUpdatePlayerData.Instance;

    bool HasChanged() => ControlUpdatePlayerData.IsChange(Engine.Record.Read<ControlUpdatePlayerData.DataChange>(LastSent));

    [Fact]
    public void Hero_is_sent_after_each_change_even_if_it_happens_during_a_request()
    {
        EnterMenu();
        Until(() => LastSent != "");
        string first = LastSent;
        Record.itemWeapon.level = 40;
        Uploader.CheckAndUpdatePlayerData();
        // Nothing calls the uploader again after this second change, so the later upload has to
        // start by itself. RunFor(31) gives it that time, and the text in second was read
        // beforehand, so an upload during the run counts too.
        Record.itemWeapon.level = 60;                      // before the answer arrives
        Until(() => LastSent != first);
        string second = LastSent;
        RunFor(31);
        Until(() => LastSent != second);
        Assert.False(HasChanged());

        foreach (var change in new Action[] { () => Record.namePVP = "Ochre", () => Record.activeSkinId = 3,
            () => Record.skillData.Add(new(indexSkill: 2, level: 4, indexSelect: 0, isEquip: true, isSelect: false)) })
        {
            change();
            Assert.True(HasChanged());
            Uploader.UpdatePlayerData();
            // Read after the request was started: the stored text changes with the answer in a
            // later frame, and the wait below depends on that.
            string last = LastSent;
            Until(() => LastSent != last);
            Assert.False(HasChanged(), "The hero counts as changed right after he was sent.");
        }
    }

    [Theory]
    [InlineData("", 60, true)]
    [InlineData(Name, 5, true)]
    [InlineData(Name, 60, false)]
    public void Hero_is_only_sent_with_a_name_a_sufficient_level_and_by_his_owner(string name, int level, bool isOwner)
    {
        EnterMenu(name, level);
        Until(() => !isOwner || name == "" || level < 10 || LastSent != "");
        // With the stored text emptied, an empty LastSent at the end proves that nothing was sent.
        Uploader.ClearOldData();
        if (!isOwner) Settings.SetText(UtilityGame.KeyIdUser, "somebody else");
        Uploader.CheckAndUpdatePlayerData();
        // A full round trip to the server, so that an upload started above would have had time to
        // finish.
        Answer<string>(client.GetTime);
        RunFor(1);
        Assert.Equal("", LastSent);
    }

    [Fact]
    public void Changing_the_name_returns_to_the_previous_window()
    {
        EnterMenu();
        Menu.OpenPopupAndCloseParent(TypeWindowInMainMenu.InputNamePVP);
        var window = Menu.GetPanelControl<ControlUINamePVP>(TypeWindowInMainMenu.InputNamePVP)!;
        window.Get<DuelNameView>()!.Name.Text = "Ochre";

        Answer<bool>(done => client.SendSetLock(isLock: true, done));
        window.OnSubmitName();
        Until(() => NotificationText != "");                           // in maintenance neither window nor name change
        Assert.Equal((TypeWindowInMainMenu.InputNamePVP, Name, false), (Menu.currentWindow, Record.namePVP, Popups.controlUIWaiting.IsWaiting));
        // Closed here so that the empty text expected after the second attempt shows that it
        // brought no message.
        Popups.CloseNotificationPopUp(isImidiate: true);
        Answer<bool>(done => client.SendSetLock(isLock: false, done));

        window.OnSubmitName();
        Until(() => Menu.currentWindow == TypeWindowInMainMenu.None && !Popups.controlUIWaiting.IsWaiting);
        Assert.Equal("Ochre", Record.namePVP);
        Assert.Equal("", NotificationText);
        Assert.Equal(200, Answer<int>(done => client.CheckName(Name, done)));
    }
}

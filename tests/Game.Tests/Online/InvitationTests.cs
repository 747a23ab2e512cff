/*
 * Plays a guest whose game folder holds an invitation with a server's address, password and
 * phrase, and checks how his game takes it up, warns of a dead server and shows links. The file is
 * written first, then CreateOtherGame starts a second game on that folder. That game has to be
 * advanced by itself, so waits name it with where: home. The remaining tests look at the addresses
 * offered to other players.
 */
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Online;
using Krelo.Server;
using Krelo.Services;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

public sealed class InvitationTests : ServerTest
{
    /// <summary>
    /// A wrong password changes the answer but not IsRemote: the invitation makes the server a
    /// remote one before the password is checked.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Invitation_is_checked_against_the_server(bool isGood)
    {
        var folder = Directory.CreateTempSubdirectory("guest").FullName;
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = server.Address, password = isGood ? server.Secrets.Password : "of last year",
                phrase = server.Secrets.Phrase }));
        try
        {
            // Declared inside the try, so the game is disposed before the finally block deletes
            // its folder.
            using var home = CreateOtherGame(folder);
            Krelo.Boot.GameParts.Register(home);
            var guest = new SceneObject("server").Add<ServerManager>();
            guest.Init();
            ErrorCode? answer = null;
            guest.CheckPassword(good => answer = good);
            Until(() => answer != null, where: home);
            Assert.Equal((true, isGood ? ErrorCode.Success : ErrorCode.Server_Error_Pass), (guest.IsRemote, answer));
        }
        finally { Directory.Delete(folder, true); }
    }

    [Fact]
    public void Unreachable_server_is_reported_once()
    {
        var folder = Directory.CreateTempSubdirectory("guest").FullName;
        // Nothing is expected to listen on port 1, so connections fail.
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = "http://127.0.0.1:1", password = "secret", phrase = new('p', 16) }));
        try
        {
            using var home = CreateOtherGame(folder);
            Menus.CreatePlayer(20);
            Menus.Enter();
            // The menus may have created a manager already. A second one is made just when there
            // is none.
            var guest = ServerManager.Instance ?? new SceneObject("server").Add<ServerManager>();
            guest.Init();
            Assert.Equal("http://127.0.0.1:1/pages/en/invitation", Links.InvitationLink);
            Until(() => PopupNeeds.Instance.IsTutorialPlaying, where: home);  // the warning waits for the tutorial
            bool isOver = false;
            var warning = new InvitationWarning(() => isOver = true);
            // Try runs for as long as no notification is open.
            Until(() => PopupManager.Instance.IsNotificationOpening || Try(), where: home);
            Assert.Contains("127.0.0.1", PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text);
            PopupManager.Instance.CloseNotificationPopUp(isImidiate: true);
            // The server is still away, yet a hundred more rounds must not open the warning again.
            for (int i = 0; i < 100; i++) Assert.False(Try());
            Config.Instance.SetHosts(server.Address);      // the server is back
            // The address alone isn't enough: the invitation carried the password "secret", which
            // this server wouldn't accept.
            guest.configSercurity.password = server.Secrets.Password;
            Until(() => isOver || Try(), where: home);

            // Plays one round: leaves a tutorial that would hold the warning back, lets the
            // warning check, advances the game and tells whether a notification is open.
            bool Try()
            {
                if (PopupNeeds.Instance.IsTutorialPlaying) PopupNeeds.Instance.GoBackInTutorial();
                warning.Check();
                home.Update();
                return PopupManager.Instance.IsNotificationOpening;
            }
        }
        finally { Directory.Delete(folder, true); }
    }

    /// <summary>A link to a server on the player's own machine would be useless for others.</summary>
    [Fact]
    public void Single_player_server_has_no_link_for_friends()
    {
        // No invitation was written here, so a text takes the place of the link.
        RemoteConfig.Instance.Init();
        Assert.Equal(Localize.GetLocalizedString("invite_by_hand"), Links.InvitationLink);
    }

    [Theory]
    [InlineData("http://127.0.0.1:8080", true)]
    [InlineData("http://0.0.0.0:8080", false)]
    [InlineData("http://[::]:8080", false)]
    public void Public_address_leads_to_the_server(string listening, bool isSame)
    {
        var address = new Uri(PublicAddress.Of(listening));
        Assert.Equal((8080, isSame), (address.Port, address.Host == "127.0.0.1"));
        Assert.NotEmpty(System.Net.Dns.GetHostAddresses(address.Host));
    }
}

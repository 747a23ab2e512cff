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
    [Theory, InlineData(true), InlineData(false)]
    public void A_guest_learns_whether_his_invitation_is_still_good(bool isGood)
    {
        var folder = Directory.CreateTempSubdirectory("guest").FullName;
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = server.Address, password = isGood ? server.Secrets.Password : "of last year",
                phrase = server.Secrets.Phrase }));
        try
        {
            using var home = Home(folder);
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
    public void A_server_that_is_gone_is_told_once_and_friends_are_shown_the_way()
    {
        var folder = Directory.CreateTempSubdirectory("guest").FullName;
        File.WriteAllText(Path.Combine(folder, Invitation.FileName),
            Record.Write(new Invitation { address = "http://127.0.0.1:1", password = "secret", phrase = new('p', 16) }));
        try
        {
            using var home = Home(folder);
            Menus.CreatePlayer(20);
            Menus.Enter();
            var guest = ServerManager.Instance ?? new SceneObject("server").Add<ServerManager>();
            guest.Init();
            Assert.Equal("http://127.0.0.1:1/pages/en/invitation", Links.InvitationLink);
            Until(() => PopupNeeds.Instance.IsTutorialPlaying, where: home);      // whoever learns something is told afterwards
            bool isOver = false;
            var warning = new InvitationWarning(() => isOver = true);
            Until(() => PopupManager.Instance.IsNotificationOpening || Try(), where: home);
            Assert.Contains("127.0.0.1", PopupManager.Instance.controlNotification.Object.Find("text")!.Get<Label>()!.Text);
            PopupManager.Instance.CloseNotificationPopUp(true);
            for (int i = 0; i < 100; i++) Assert.False(Try());
            Config.Instance.SetHosts(server.Address);                             // it is back, and knows him
            guest.configSercurity.password = server.Secrets.Password;
            Until(() => isOver || Try(), where: home);

            bool Try()
            {
                if (PopupNeeds.Instance.IsTutorialPlaying) PopupNeeds.Instance.SkipTutorial();
                warning.Check();
                home.Update();
                return PopupManager.Instance.IsNotificationOpening;
            }
        }
        finally { Directory.Delete(folder, true); }
    }

    /// <summary>The server of his own game is on his own machine: a link to it leads others nowhere.</summary>
    [Fact]
    public void Without_a_shared_server_friends_are_told_whom_to_ask()
    {
        RemoteConfig.Instance.Init();
        Assert.Equal(Localize.GetLocalizedString("invite_by_hand"), Links.InvitationLink);
    }

    [Theory]
    [InlineData("http://127.0.0.1:8080", true)]
    [InlineData("http://0.0.0.0:8080", false)]
    [InlineData("http://[::]:8080", false)]
    public void A_server_names_an_address_that_leads_to_it(string listening, bool isSame)
    {
        var address = new Uri(PublicAddress.Of(listening));
        Assert.Equal((8080, isSame), (address.Port, address.Host == "127.0.0.1"));
        Assert.NotEmpty(System.Net.Dns.GetHostAddresses(address.Host));
    }
}

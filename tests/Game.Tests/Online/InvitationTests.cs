using Krelo.Engine;
using Krelo.Online;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Online;

public sealed class InvitationTests : ServerTest
{
    [Theory, InlineData(true), InlineData(false)]
    public void A_guest_learns_whether_his_invitation_is_still_good(bool isGood)
    {
        var folder = Directory.CreateTempSubdirectory("guest").FullName;
        File.WriteAllText(Path.Combine(folder, ServerCard.FileName), Record.Write(new ServerCard { address = server.Address, password = isGood ? server.Secrets.Password : "of last year", phrase = server.Secrets.Phrase }));
        try
        {
            using var home = new Stage(new() { Data = folder });
            Krelo.Boot.GameParts.Register(home);
            var guest = new SceneObject("server").Add<ServerManager>();
            guest.Init();
            bool? answer = null;
            guest.AskIfInvited(good => answer = good);
            Until(() => answer != null, where: home);
            Assert.Equal((true, isGood), (guest.IsGuest, answer));
        }
        finally { Directory.Delete(folder, true); }
    }
}

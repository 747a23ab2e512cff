/*
 * Checks how the client's time in UtilityGame follows the time that a server tells, and how the
 * duel week ends. A test moves the field now, which the server answers with, starts a request on
 * the client and waits with Until, because the answer arrives later. UtilityGame and ServerManager
 * keep their time in static members, so each step builds on the state that the steps before it
 * have left.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Tests.Online;

public class ServerTimeTests : ServerTest
{
    [Fact]
    public void Server_time_is_corrected_only_when_it_is_wrong()
    {
        // The time is static, so this fails if an earlier test has left one behind.
        Assert.Null(UtilityGame.serverNow);
        client.SyncTime();
        Until(() => UtilityGame.haveTimeServer);
        var told = now;
        Assert.Equal(told, UtilityGame.currentTimeServerTimeZoneZero);

        now = now.AddSeconds(2);
        bool isAnswered = false;
        client.SyncTime();
        // A correction that must not happen can't be waited for, so the test waits for the answer
        // to a later request instead.
        client.GetTime(_ => isAnswered = true);
        Until(() =>
        {
            now = now.AddSeconds(Clock.Tick);              // both clocks go on while the request runs
            return isAnswered;
        });
        Assert.Equal(told, UtilityGame.currentTimeServerTimeZoneZero);
        now = told.AddHours(9);                            // the machine was asleep
        client.SyncTime();
        Until(() => UtilityGame.currentTimeServerTimeZoneZero == now);
        now = now.AddMinutes(9);
        client.SyncTime();
        Until(() => UtilityGame.currentTimeServerTimeZoneZero == now);

        // If another server is behind, time slows down until it has caught up.
        var before = UtilityGame.serverNow!.Value;
        double real = stage.Clock.RealNow;
        UtilityGame.SyncServerTime(now.AddMinutes(-5));
        for (int i = 0; i < 60 * 60; i++)
        {
            stage.Update();
            Assert.InRange(UtilityGame.serverNow!.Value, before, before.AddSeconds(1));
            before = UtilityGame.serverNow.Value;
        }
        // Time is 300 seconds ahead of the new server, and a tenth of the real time is taken off:
        // after 60 real seconds, serverNow has moved by 54.
        Assert.Equal(now.AddMinutes(-5).AddSeconds(stage.Clock.RealNow - real + 300 - 0.1 * (stage.Clock.RealNow - real)), before, TimeSpan.FromSeconds(1));
        now = now.AddHours(2);                             // a correction forward ends the slow time
        UtilityGame.SyncServerTime(now);
        Assert.Equal(now, UtilityGame.serverNow);
    }

    [Fact]
    public void Duel_week_runs_from_Monday_to_Monday()
    {
        client.GetTimeArena();
        Until(() => client.serverTime != null);
        Assert.Equal(new ServerTime("20270301000000", "20270308000000"), client.serverTime);
        // It is noon on Wednesday, 3 March, so four and a half days are left until Monday, 8
        // March.
        Assert.Equal(4 * 86400 + 43200, ServerManager.cooldownTime);
        Assert.Equal((200, 1), Answer<(int, int)>(done => client.GetSession((er, week) => done((er, week)))));
        now = now.AddDays(2);                              // the machine was asleep
        client.SyncTime();
        Until(() => ServerManager.cooldownTime <= 2 * 86400 + 43200);
        now = now.AddDays(3);
        Assert.Equal((200, 2), Answer<(int, int)>(done => client.GetSession((er, week) => done((er, week)))));
        // The server's clock goes from noon on the 8th to noon on the 7th, and the answer must
        // still tell the 8th.
        now = now.AddDays(-1);                             // time doesn't go back with the clock
        Assert.StartsWith("2027030812", Answer<string>(client.GetTime));
    }
}

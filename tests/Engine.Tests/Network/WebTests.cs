/*
 * Sends requests through the engine's web service to a small server on this machine and checks
 * both what the server heard and what the caller gets back. Serve starts the server in the
 * background and returns its URL, the test makes a call with it, and Finish runs stage updates
 * until the call is done. The server's task leaves the request in receivedRequest before it
 * replies, so a test may read it after Finish. One server answers a single request.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Krelo.Engine.Tests.Network;

public sealed class WebTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, which is known only after Start.
    /// </summary>
    readonly TcpListener server = new(IPAddress.Loopback, 0);
    readonly Stage stage = new();
    string receivedRequest = "";

    public void Dispose()
    {
        server.Dispose();
        stage.Dispose();
    }

    /// <summary>Answers one request with exactly this text, or never if it is null. Returns the URL.</summary>
    string Serve(string? reply)
    {
        // Listening begins before the URL is returned, so a connection can wait even if the task
        // hasn't reached its accept yet.
        server.Start();
        _ = Task.Run(async () =>
        {
            using var guest = await server.AcceptTcpClientAsync();
            var stream = guest.GetStream();
            var got = new StringBuilder();
            var piece = new byte[65536];
            int length = 0;
            do
            {
                // Latin-1 turns each byte into one character, so positions in the text are byte
                // counts, and a UTF-8 character split between two reads isn't damaged.
                got.Append(Encoding.Latin1.GetString(piece, 0, await stream.ReadAsync(piece)));
                var text = got.ToString();
                int body = text.IndexOf("\r\n\r\n", StringComparison.Ordinal);
                // The headers aren't complete yet. This jumps to the loop's condition, where a
                // length of 0 means reading on.
                if (body < 0) continue;
                int at = text.IndexOf("Content-Length: ", StringComparison.Ordinal);
                // Headers, the 4 characters of the blank line, and the body. The 16 skips
                // "Content-Length: " itself; without that header the body counts as empty.
                length = body + 4 + (at < 0 ? 0 : int.Parse(text[(at + 16)..text.IndexOf('\r', at)]));
            }
            while (length == 0 || got.Length < length);
            receivedRequest = Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(got.ToString()));
            // Keeps the connection open without a word for longer than the caller's timeout of 0.3
            // s.
            if (reply == null) await Task.Delay(5000);
            else await stream.WriteAsync(Encoding.UTF8.GetBytes(reply));
        });
        return $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/check";
    }

    /// <summary>
    /// Responses are delivered in updates, so waiting without them would never end. The limit of
    /// 120 s is above the longest timeout used here, so a call can report its own failure first.
    /// </summary>
    void Finish(WebCall call)
    {
        for (var patience = Stopwatch.StartNew(); !call.IsDone && patience.Elapsed.TotalSeconds < 120; Thread.Sleep(1))
            stage.Update();
        Assert.True(call.IsDone, $"No answer. The far end has heard: {receivedRequest}");
    }

    /// <summary>
    /// The length is counted in bytes, since "ơ" takes two. A positive number in more promises
    /// bytes that never come.
    /// </summary>
    static string Reply(string status, string body, int more = 0) =>
        $"HTTP/1.1 {status}\r\nDate: Tue, 01 Dec 2026 10:00:00 GMT\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Length: {Encoding.UTF8.GetByteCount(body) + more}\r\nConnection: close\r\n\r\n{body}";

    [Fact]
    public void Form_fields_keep_their_order_and_the_response_arrives_in_an_update()
    {
        var url = Serve(Reply("200 OK", "{\"er\":200} ơ"));
        // The long field exceeds the server's buffer of 65536 bytes, so the request takes several
        // reads.
        var call = stage.Service<Web>().PostForm(url, [("pf", "1"), ("name", "Ơn & Co=+"), ("a", ""), ("data", new('x', 100_000))], [("sign", "abc")]);
        Thread.Sleep(200);
        Assert.False(call.IsDone);                         // responses arrive only in an update
        Finish(call);
        Assert.Equal((200, "{\"er\":200} ơ", "", "Tue, 01 Dec 2026 10:00:00 GMT"), (call.Status, call.Text, call.Error, call.Headers["date"]));
        Assert.StartsWith("POST /check", receivedRequest);
        Assert.Contains("Content-Type: application/x-www-form-urlencoded\r\n", receivedRequest);
        Assert.Contains("sign: abc\r\n", receivedRequest);
        // An empty field is kept, a space becomes +, and a real + becomes %2B.
        Assert.EndsWith("\r\n\r\npf=1&name=%C6%A0n+%26+Co%3D%2B&a=&data=" + new string('x', 100_000), receivedRequest);
    }

    [Fact]
    public void Raw_post_sends_its_own_headers()
    {
        var call = stage.Service<Web>().Post(Serve(Reply("204 No Content", "")), "{\"a\":\"ơ\"}"u8.ToArray(), [("Content-Type", "text/x-log"), ("X-Key", "7")]);
        Finish(call);
        Assert.Equal((204, ""), (call.Status, call.Error));
        Assert.Contains("Content-Type: text/x-log\r\n", receivedRequest);
        Assert.DoesNotContain("json", receivedRequest);
        Assert.Contains("X-Key: 7\r\n", receivedRequest);
        Assert.EndsWith("{\"a\":\"ơ\"}", receivedRequest);
    }

    [Fact]
    public void Requests_to_this_machine_bypass_the_proxy()
    {
        var web = stage.Service<Web>();
        // Nothing answers at this proxy, so the text can arrive only if the call goes straight to
        // the server.
        web.Proxy = new WebProxy("http://192.0.2.1:9");
        var call = web.Get(Serve(Reply("200 OK", "at home")));
        Finish(call);
        Assert.Equal("at home", call.Text);
    }

    /// <summary>
    /// Each row has a name, the server's reply, and the expected status, text and part of the
    /// error. A reply that breaks off keeps its status 200 but gives no text. "-" is never sent, as
    /// no request reaches the server in those rows.
    /// </summary>
    public static TheoryData<string, string?, int, string, string> Failures => new()
    {
        { "server error", Reply("500 Internal Server Error", "oops"), 500, "oops", "500" },
        { "cut reply", Reply("200 OK", "half", more: 10), 200, "", "ended" },
        { "too long", Reply("200 OK", "", more: Web.MaxBytes + 1), 200, "", "maximum" },
        { "no web server", "hello\r\n\r\n", 0, "", "hello" },
        { "no answer", null, 0, "", "within" },
        { "refused", "-", 0, "", "refused" },
        { "no address", "-", 0, "", "" },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void Failures_are_reported_and_never_thrown(string what, string? reply, int status, string text, string error)
    {
        var url = Serve(reply);
        // The URL has its port already, and now nobody listens there.
        if (what == "refused") server.Stop();
        var call = stage.Service<Web>().Get(what == "no address" ? "not an address" : url, timeout: reply == null ? 0.3f : 100);
        Finish(call);
        Assert.Equal((status, text), (call.Status, call.Text));
        Assert.Contains(error, call.Error);
        // Every string contains the empty one, so the row without an expected wording needs this
        // check.
        Assert.NotEqual("", call.Error);
    }
}

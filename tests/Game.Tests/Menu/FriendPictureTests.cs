/*
 * Loads pictures over real HTTP from a tiny server that runs inside the test on the loopback
 * address. Serve answers each connection with the next queued body and counts it, so a test can
 * tell how many requests a load has cost. Load starts a request and updates the stage until the
 * callback has reported. The stage keeps its data in a temporary folder that outlives it, which
 * lets a test start a second stage on the same files.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Krelo.Engine;
using Krelo.Menu;
using SkiaSharp;

namespace Krelo.Tests.Menu;

/// <summary>Loading profile pictures from a server that sometimes fails.</summary>
public sealed class FriendPictureTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("pictures");
    /// <summary>
    /// Port 0 lets the system pick a free port; Load reads the real one from the listener, which
    /// must have been started by then.
    /// </summary>
    readonly TcpListener web = new(IPAddress.Loopback, 0);
    readonly Queue<byte[]> replies = [];
    Stage stage;
    int asked;

    public FriendPictureTests()
    {
        stage = new(new() { Data = folder.FullName });
        web.Start();
        // Serve is not awaited, because it runs until Dispose closes the listener and the pending
        // accept throws.
        _ = Serve();
    }

    public void Dispose()
    {
        web.Dispose();
        stage.Dispose();
        folder.Delete(true);
    }

    async Task Serve()
    {
        try
        {
            while (true)
            {
                using var guest = await web.AcceptTcpClientAsync();
                // One byte is enough to know that a request has come; its content doesn't matter.
                await guest.GetStream().ReadAtLeastAsync(new byte[4096], 1, throwOnEndOfStream: false);
                asked++;
                // With an empty queue the reply is still a 200, but its body has no bytes and
                // can't become a picture.
                var body = replies.Count > 0 ? replies.Dequeue() : [];
                await guest.GetStream().WriteAsync(System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Type: image/png\r\nConnection: close\r\nContent-Length: {body.Length}\r\n\r\n"));
                await guest.GetStream().WriteAsync(body);
            }
        }
        catch (Exception error) when (error is SocketException or InvalidOperationException or IOException) { }
    }

    static byte[] Photo()
    {
        using var drawn = new SKBitmap(8, 6);
        return drawn.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    bool Load(bool own, string who)
    {
        bool? found = null;
        var pictures = new SceneObject("pictures", stage: stage).Add<FriendPictures>();
        var address = $"http://127.0.0.1:{((IPEndPoint)web.LocalEndpoint).Port}/{who}";
        if (own) pictures.LoadOwn(address, picture => found = picture != null);
        else pictures.Load(address, picture => found = picture != null);
        // The stage has to be updated while waiting, for up to 120 seconds. If no answer comes,
        // reading the value below throws and the test fails.
        for (var patience = Stopwatch.StartNew(); found == null && patience.Elapsed.TotalSeconds < 120; Thread.Sleep(1))
            stage.Update();
        return found!.Value;
    }

    [Fact]
    public void Failing_picture_is_requested_only_a_few_times()
    {
        replies.Enqueue([1, 2, 3]);
        replies.Enqueue(Photo());
        Assert.True(Load(own: false, "friend"));
        // The three bytes are no picture, so a second request follows and gets the photo.
        Assert.Equal(2, asked);
        Assert.False(Load(own: false, "nobody"));
        // The queue is empty now: three attempts fail before the load gives up, and 2 + 3 = 5.
        Assert.Equal(5, asked);
    }

    [Fact]
    public void Own_picture_is_cached_unless_the_account_changes_or_the_file_is_damaged()
    {
        for (int i = 0; i < 3; i++) replies.Enqueue(Photo());
        Assert.True(Load(own: true, "me"));
        // A new stage on the same folder acts like a restart of the game; the count of 1 below
        // shows that no request was needed.
        stage.Dispose();
        stage = new(new() { Data = folder.FullName });
        Assert.True(Load(own: true, "me"));
        Assert.Equal(1, asked);
        Assert.True(Load(own: true, "another"));
        Assert.Equal(2, asked);
        // A single byte can't be decoded as a picture, so the cached file is passed over and the
        // server is asked a third time.
        File.WriteAllBytes(Path.Combine(folder.FullName, FriendPictures.FILE_NAME), [0]);
        Assert.True(Load(own: true, "another"));
        Assert.Equal(3, asked);
    }
}

/*
 * Downloads pictures in coroutines and turns them into square sprites. Load goes to the web each
 * time; LoadOwn first tries the cached file, which is valid only for the address kept in the
 * settings. Fetch hands on the bytes or null, and CreateSprite answers null for anything unusable,
 * so callers must expect null.
 */
using System.Collections;
using System.Numerics;
using Krelo.Engine;
using SkiaSharp;

namespace Krelo.Menu;

/// <summary>Loads profile pictures from the web. The player's own is cached in a file.</summary>
public sealed class FriendPictures : Component
{
    public const string FILE_NAME = "userpic.jpg";
    const string KeyAddress = "userpic";
    const float PictureSize = 180;

    /// <summary>Pauses before each attempt, in seconds.</summary>
    static readonly float[] retryDelays = [0, 2, 6];

    /// <summary>
    /// Null without a data folder; then nothing is cached and the picture is downloaded.
    /// </summary>
    string? GetPath => Stage.Options.Data is { } folder ? Path.Combine(folder, FILE_NAME) : null;

    /// <param name="done">Called with the picture, or with null after the last attempt.</param>
    public void Load(string address, Action<Sprite?> done) => Run(Fetch(address, data => done(CreateSprite(address, data))));

    /// <summary>Loads the player's own picture, from the cache unless the address has changed.</summary>
    public void LoadOwn(string address, Action<Sprite?> done)
    {
        // A cached picture reaches done before this method returns, a downloaded one later. If the
        // file is missing or unusable, the download follows as for a new address.
        if (Stage.Service<Settings>().GetText(KeyAddress) == address && CreateSprite(address, ReadOwn()) is { } known) done(known);
        else Run(Fetch(address, data =>
        {
            if (data != null) WriteOwn(address, data);
            done(CreateSprite(address, data));
        }));
    }

    IEnumerator Fetch(string address, Action<byte[]?> done)
    {
        // For an address that isn't a page, null is given without a request.
        if (Services.Links.IsPage(address))
            foreach (float rest in retryDelays)
            {
                // The first attempt starts at once, the second after 2 seconds, and the third
                // after 6 more.
                if (rest > 0) yield return Wait.RealSeconds(rest);
                var call = Stage.Service<Web>().Get(address);
                yield return call;
                // An answer that can't be decoded, such as an error page, counts as a failed
                // attempt.
                if (!IsPicture(call.Picture)) continue;
                done(call.Picture);
                yield break;
            }
        done(null);
    }

    static bool IsPicture(byte[] data)
    {
        using var codec = data.Length > 0 ? SKCodec.Create(new SKMemoryStream(data)) : null;
        return codec != null;
    }

    /// <summary>Crops the picture to a square. Returns null if the data is no picture.</summary>
    Sprite? CreateSprite(string name, byte[]? data)
    {
        if (data == null || !IsPicture(data) || SKImage.FromEncodedData(data) is not { } image)
            return null;
        float side = Math.Min(image.Width, image.Height);
        // Takes the middle of the picture: from 300 by 200 it cuts 200 by 200, starting 50 from
        // the left.
        var part = SKRect.Create((image.Width - side) / 2, (image.Height - side) / 2, side, side);
        return Stage.Service<Art>().Paint("web " + name, new Vector2(PictureSize), canvas =>
            canvas.DrawImage(image, part, SKRect.Create(PictureSize, PictureSize), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)));
    }

    // ---- cache

    byte[]? ReadOwn()
    {
        if (GetPath is not { } path) return null;
        try
        {
            var data = File.ReadAllBytes(path);
            if (IsPicture(data)) return data;
            File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { Log.Info($"No picture is kept: {error.Message}"); }
        return null;
    }

    void WriteOwn(string address, byte[] data)
    {
        if (GetPath is not { } path) return;
        try
        {
            // The picture is written before its address. If writing fails, the new address isn't
            // stored, and the next visit downloads again.
            File.WriteAllBytes(path, data);
            Stage.Service<Settings>().SetText(KeyAddress, address);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { Log.Error(error); }
    }
}

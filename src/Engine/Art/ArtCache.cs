using System.Reflection;
using System.Text;

namespace Krelo.Engine;

/// <summary>Keeps painted folders on disk until the next start, one file for each folder and resolution. If a drawing changes, its file is out of
/// date.</summary>
sealed class ArtCache(string folder)
{
    const ulong Version = 6;                               // of the painting code: increase it when sprites turn out differently
    // bytes on disk
    const long MaxBytes = 400L << 20;

    /// <summary>A hash of the names, sizes and times of some files.</summary>
    public static ulong Stamp(IEnumerable<FileInfo> files)
    {
        ulong stamp = 14695981039346656037 + Version;
        foreach (var file in files)
        {
            foreach (char c in file.Name) Add(ref stamp, c);
            Add(ref stamp, (ulong)file.Length);
            Add(ref stamp, (ulong)file.LastWriteTimeUtc.Ticks);
        }
        return stamp;
    }

    /// <summary>A hash for sprites painted by code: it covers the fonts and the builds of the modules that paint.</summary>
    public static ulong Stamp(DirectoryInfo fonts, IEnumerable<Module> painters)
    {
        ulong stamp = Stamp(fonts.Exists ? fonts.GetFiles().OrderBy(f => f.Name, StringComparer.Ordinal) : []);
        foreach (var build in painters.Select(p => p.ModuleVersionId).Distinct().Order())
            foreach (byte part in build.ToByteArray()) Add(ref stamp, part);
        return stamp;
    }

    static void Add(ref ulong stamp, ulong value) => stamp = (stamp ^ value) * 1099511628211 ^ stamp >> 29;

    string FileOf(string name, float scale) => Path.Combine(folder, $"{name.Replace('/', '.')}@{scale:0.####}");

    /// <summary>Null if nothing is cached or the file is out of date or damaged.</summary>
    public List<Painted>? Read(string name, float scale, ulong stamp)
    {
        try
        {
            var file = FileOf(name, scale);
            if (!File.Exists(file)) return null;
            var bytes = File.ReadAllBytes(file);
            if (bytes.Length < 24
                || BitConverter.ToUInt64(bytes) != stamp
                || BitConverter.ToUInt32(bytes, bytes.Length - 4) != ChecksumStream.SumOf(bytes.AsSpan(0, bytes.Length - 4)))
                return null;
            using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
            int pixels = 16;
            reader.BaseStream.Position = BitConverter.ToInt64(bytes, 8);
            var all = new List<Painted>();
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                var painted = new Painted(reader.ReadString(), ReadBox(reader), reader.ReadSingle());
                for (int rasters = reader.ReadInt32(); rasters > 0; rasters--)
                {
                    int width = reader.ReadInt32(), height = reader.ReadInt32();
                    painted.Rasters.Add(new(bytes, pixels, width, height, ReadBox(reader), reader.ReadBoolean(), reader.ReadBoolean()));
                    pixels += width * height * 4;
                }
                all.Add(painted);
            }
            return all;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return null; }
    }

    static Box ReadBox(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    /// <summary>Writes a temporary file and renames it, because another running game may be reading the old one.</summary>
    public void Write(string name, float scale, ulong stamp, IReadOnlyList<Painted> all)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var aside = Path.Combine(folder, $"{Guid.NewGuid():n}.new");
            using (var file = File.Create(aside, 0))
            {
                var sum = new ChecksumStream(file);
                using var writer = new BinaryWriter(new BufferedStream(sum, 1 << 16), Encoding.UTF8, leaveOpen: true);
                writer.Write(stamp);
                writer.Write(16 + all.Sum(p => p.Rasters.Sum(r => (long)r.Width * r.Height * 4)));
                foreach (var raster in all.SelectMany(p => p.Rasters)) writer.Write(raster.Pixels, raster.Start, raster.Width * raster.Height * 4);
                writer.Write(all.Count);
                foreach (var painted in all)
                {
                    writer.Write(painted.Name);
                    WriteBox(writer, painted.Canvas);
                    writer.Write(painted.Scale);
                    writer.Write(painted.Rasters.Count);
                    foreach (var raster in painted.Rasters)
                    {
                        writer.Write(raster.Width);
                        writer.Write(raster.Height);
                        WriteBox(writer, raster.Bounds);
                        writer.Write(raster.Rim);
                        writer.Write(raster.Opaque);
                    }
                }
                writer.Flush();
                file.Write(BitConverter.GetBytes(sum.Sum));
            }
            File.Move(aside, FileOf(name, scale), true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { Journal.Warn($"Painted art can't be kept: {error.Message}"); }
    }

    static void WriteBox(BinaryWriter writer, in Box box)
    {
        writer.Write(box.X);
        writer.Write(box.Y);
        writer.Write(box.Width);
        writer.Write(box.Height);
    }

    /// <summary>Deletes the oldest files if the folder has become too large.</summary>
    public void Prune()
    {
        try
        {
            long sum = 0;
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles().OrderByDescending(f => f.LastWriteTimeUtc))
                if ((sum += file.Length) > MaxBytes) file.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }     // the next call will try again
    }
}

using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>All who are here, and what they hold: nobody waits, or keeps anything, anywhere else. Whoever comes gets his part of the room. If none is left, whoever
/// has held his own longest goes, at one of the addresses that hold most. So nobody can keep others out, and who is served at once never notices that there is a
/// crowd.</summary>
sealed class ConnectionLimiter(long room)
{
    readonly Dictionary<string, AddressGroup> groups = [];
    readonly SemaphoreSlim worker = new(1);
    long reserved, lastUse;

    sealed class AddressGroup(string address)
    {
        public readonly string Address = address;
        public readonly LinkedList<Reservation> Reservations = [];
        /// <summary>Of all who want something, one stands in the row before the desk.</summary>
        public readonly SemaphoreSlim Queue = new(1);
        public long Reserved;
    }

    /// <summary>Who belongs together, by his address. Empty for this very machine.</summary>
    public static string GroupOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) address = address.MapToIPv4();
        if (IPAddress.IsLoopback(address)) return "";
        // one household has millions of the long ones, and some have thousands of nets
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes(), 0, 6) : address.ToString();
    }

    /// <summary>Held until it is given back.</summary>
    public sealed class Reservation : IDisposable
    {
        readonly ConnectionLimiter limiter;
        internal readonly long Size;
        /// <summary>Throws him out; at any time, from anywhere.</summary>
        internal readonly Action Abort;
        internal readonly LinkedListNode<Reservation> Node;
        /// <summary>When he did something last, as a number that grows.</summary>
        internal long LastUse;
        AddressGroup group = null!;

        internal Reservation(ConnectionLimiter crowd, string address, long size, Action leave)
        {
            (this.limiter, Size, Abort) = (crowd, size, leave);
            Node = new(this);
            Add(address);
        }

        void Add(string address)
        {
            if (!limiter.groups.TryGetValue(address, out var known)) limiter.groups[address] = known = new(address);
            group = known;
            group.Reservations.AddLast(Node);
            LastUse = ++limiter.lastUse;
            (group.Reserved, limiter.reserved) = (group.Reserved + Size, limiter.reserved + Size);
        }

        internal bool Remove()
        {
            if (Node.List == null) return false;           // he went before
            group.Reservations.Remove(Node);
            (group.Reserved, limiter.reserved) = (group.Reserved - Size, limiter.reserved - Size);
            if (group.Reservations.Count == 0) limiter.groups.Remove(group.Address);
            return true;
        }

        /// <summary>He has done something: others have waited longer now. Whom a proxy brings is known only when he speaks.</summary>
        public void MarkActive(string address)
        {
            lock (limiter.groups)
                if (Remove()) Add(address);
        }

        /// <summary>A text is on its way from him, or to him.</summary>
        public Reservation Reserve(long size) => limiter.Reserve(group.Address, size, Abort);

        /// <summary>One after another is served, and of all addresses that wait, each in its turn: whoever asks a thousand things at once keeps only himself
        /// waiting.</summary>
        /// <param name="gone">He waits no longer.</param>
        public async Task<T> RunInTurn<T>(Func<T> serve, CancellationToken gone)
        {
            var row = group.Queue;
            await row.WaitAsync(gone);
            try
            {
                await limiter.worker.WaitAsync(gone);
                try { return serve(); }
                finally { limiter.worker.Release(); }
            }
            finally { row.Release(); }
        }

        public void Dispose()
        {
            lock (limiter.groups) Remove();
        }
    }

    /// <param name="leave">Called if he must go, perhaps a moment after he went by himself.</param>
    public Reservation Reserve(string address, long size, Action leave)
    {
        var thrownOut = new List<Reservation>();
        Reservation place;
        lock (groups)
        {
            while (reserved + size > room && reserved > 0)
            {
                thrownOut.Add(groups.Values.MaxBy(household => (household.Reserved, -household.Reservations.First!.Value.LastUse))!.Reservations.First!.Value);
                thrownOut[^1].Remove();
            }
            place = new(this, address, size, leave);
        }
        foreach (var guest in thrownOut) guest.Abort();
        return place;
    }
}

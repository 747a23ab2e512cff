using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>Limits the memory that all connections and requests together may hold, and processes requests one at a time.</summary>
/// <remarks>If a new reservation doesn't fit, the connection that was idle for longest is closed, at the address that holds most. So no address can keep others
/// out.</remarks>
/// <param name="capacity">Most memory that may be reserved, in bytes.</param>
sealed class ConnectionLimiter(long capacity)
{
    readonly Dictionary<string, AddressGroup> groups = [];
    readonly SemaphoreSlim worker = new(1);
    long reserved, lastUse;

    sealed class AddressGroup(string address)
    {
        public readonly string Address = address;
        public readonly LinkedList<Reservation> Reservations = [];
        /// <summary>Only one request of an address waits for the worker at a time: all addresses take turns.</summary>
        public readonly SemaphoreSlim Queue = new(1);
        public long Reserved;
    }

    /// <summary>The key under which connections are counted: an IPv4 address, or an IPv6 network of 48 bits. Empty for this machine.</summary>
    public static string GroupOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) address = address.MapToIPv4();
        if (IPAddress.IsLoopback(address)) return "";
        // A household has a whole network of IPv6 addresses, and some providers give thousands of networks.
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes(), 0, 6) : address.ToString();
    }

    /// <summary>Memory reserved by a connection or request until it is disposed.</summary>
    public sealed class Reservation : IDisposable
    {
        readonly ConnectionLimiter limiter;
        internal readonly long Size;
        /// <summary>Closes the client's connection. Thread-safe.</summary>
        internal readonly Action Abort;
        internal readonly LinkedListNode<Reservation> Node;
        /// <summary>Order of last activity: higher is later.</summary>
        internal long LastUse;
        AddressGroup group = null!;

        internal Reservation(ConnectionLimiter limiter, string address, long size, Action abort)
        {
            this.limiter = limiter;
            Size = size;
            Abort = abort;
            Node = new(this);
            Add(address);
        }

        void Add(string address)
        {
            if (!limiter.groups.TryGetValue(address, out var existing)) limiter.groups[address] = existing = new(address);
            group = existing;
            group.Reservations.AddLast(Node);
            LastUse = ++limiter.lastUse;
            group.Reserved += Size;
            limiter.reserved += Size;
        }

        internal bool Remove()
        {
            if (Node.List == null) return false;           // already evicted
            group.Reservations.Remove(Node);
            group.Reserved -= Size;
            limiter.reserved -= Size;
            if (group.Reservations.Count == 0) limiter.groups.Remove(group.Address);
            return true;
        }

        /// <summary>Marks the connection as just used, by this address. Behind a proxy the client's address is known only from the request.</summary>
        public void MarkActive(string address)
        {
            lock (limiter.groups)
                if (Remove()) Add(address);
        }

        /// <summary>Reserves memory for a request or response of this connection.</summary>
        public Reservation Reserve(long size) => limiter.Reserve(group.Address, size, Abort);

        /// <summary>Runs a request when it is its turn. Requests run one after another, and the addresses that wait take turns.</summary>
        /// <param name="cancel">Cancels the wait.</param>
        public async Task<T> RunInTurn<T>(Func<T> run, CancellationToken cancel)
        {
            var queue = group.Queue;
            await queue.WaitAsync(cancel);
            try
            {
                await limiter.worker.WaitAsync(cancel);
                try { return run(); }
                finally { limiter.worker.Release(); }
            }
            finally { queue.Release(); }
        }

        public void Dispose()
        {
            lock (limiter.groups) Remove();
        }
    }

    /// <summary>Reserves memory, and closes other connections if there isn't enough.</summary>
    /// <param name="abort">Closes the connection. It may be called just after the reservation was disposed.</param>
    public Reservation Reserve(string address, long size, Action abort)
    {
        var evicted = new List<Reservation>();
        Reservation reservation;
        lock (groups)
        {
            while (reserved + size > capacity && reserved > 0)
            {
                evicted.Add(groups.Values.MaxBy(group => (group.Reserved, -group.Reservations.First!.Value.LastUse))!.Reservations.First!.Value);
                evicted[^1].Remove();
            }
            reservation = new(this, address, size, abort);
        }
        foreach (var other in evicted) other.Abort();
        return reservation;
    }
}

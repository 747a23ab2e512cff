using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>All who are here, and what they hold: nobody waits, or keeps anything, anywhere else. Whoever comes gets his part of the room. If none is left, whoever
/// has held his own longest goes, at one of the addresses that hold most. So nobody can keep others out, and who is served at once never notices that there is a
/// crowd.</summary>
sealed class Crowd(long room)
{
    readonly Dictionary<string, Household> households = [];
    readonly SemaphoreSlim desk = new(1);
    long held, turn;

    sealed class Household(string address)
    {
        public readonly string Address = address;
        public readonly LinkedList<Place> Places = [];
        /// <summary>Of all who want something, one stands in the row before the desk.</summary>
        public readonly SemaphoreSlim Row = new(1);
        public long Held;
    }

    /// <summary>Who belongs together, by his address. Empty for this very machine.</summary>
    public static string HouseholdOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) address = address.MapToIPv4();
        if (IPAddress.IsLoopback(address)) return "";
        // one household has millions of the long ones, and some have thousands of nets
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes(), 0, 6) : address.ToString();
    }

    /// <summary>Held until it is given back.</summary>
    public sealed class Place : IDisposable
    {
        readonly Crowd crowd;
        internal readonly long Size;
        /// <summary>Throws him out; at any time, from anywhere.</summary>
        internal readonly Action Leave;
        internal readonly LinkedListNode<Place> Node;
        /// <summary>When he did something last, as a number that grows.</summary>
        internal long Turn;
        Household home = null!;

        internal Place(Crowd crowd, string address, long size, Action leave)
        {
            (this.crowd, Size, Leave) = (crowd, size, leave);
            Node = new(this);
            SitDown(address);
        }

        void SitDown(string address)
        {
            if (!crowd.households.TryGetValue(address, out var known)) crowd.households[address] = known = new(address);
            home = known;
            home.Places.AddLast(Node);
            Turn = ++crowd.turn;
            (home.Held, crowd.held) = (home.Held + Size, crowd.held + Size);
        }

        internal bool GetUp()
        {
            if (Node.List == null) return false;           // he went before
            home.Places.Remove(Node);
            (home.Held, crowd.held) = (home.Held - Size, crowd.held - Size);
            if (home.Places.Count == 0) crowd.households.Remove(home.Address);
            return true;
        }

        /// <summary>He has done something: others have waited longer now. Whom a proxy brings is known only when he speaks.</summary>
        public void Stir(string address)
        {
            lock (crowd.households)
                if (GetUp()) SitDown(address);
        }

        /// <summary>A text is on its way from him, or to him.</summary>
        public Place Take(long size) => crowd.Enter(home.Address, size, Leave);

        /// <summary>One after another is served, and of all addresses that wait, each in its turn: whoever asks a thousand things at once keeps only himself
        /// waiting.</summary>
        /// <param name="gone">He waits no longer.</param>
        public async Task<T> InTurn<T>(Func<T> serve, CancellationToken gone)
        {
            var row = home.Row;
            await row.WaitAsync(gone);
            try
            {
                await crowd.desk.WaitAsync(gone);
                try { return serve(); }
                finally { crowd.desk.Release(); }
            }
            finally { row.Release(); }
        }

        public void Dispose()
        {
            lock (crowd.households) GetUp();
        }
    }

    /// <param name="leave">Called if he must go, perhaps a moment after he went by himself.</param>
    public Place Enter(string address, long size, Action leave)
    {
        var thrownOut = new List<Place>();
        Place place;
        lock (households)
        {
            while (held + size > room && held > 0)
            {
                thrownOut.Add(households.Values.MaxBy(household => (household.Held, -household.Places.First!.Value.Turn))!.Places.First!.Value);
                thrownOut[^1].GetUp();
            }
            place = new(this, address, size, leave);
        }
        foreach (var guest in thrownOut) guest.Leave();
        return place;
    }
}

using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>Room that many share. Whoever comes gets his part: if none is left, whoever has held his own longest goes, at one of the addresses that hold most.
/// So nobody can keep others out, and who is served at once never notices that there is a crowd.</summary>
sealed class Crowd(long room)
{
    readonly Dictionary<string, Household> households = [];
    long held, turn;

    sealed class Household
    {
        public readonly LinkedList<Place> Places = [];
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
        readonly string address;
        internal readonly long Size;
        /// <summary>Throws him out; at any time, from anywhere.</summary>
        internal readonly Action Leave;
        internal readonly LinkedListNode<Place> Node;
        /// <summary>When he did something last, as a number that grows.</summary>
        internal long Turn;

        internal Place(Crowd crowd, string address, long size, Action leave)
        {
            (this.crowd, this.address, Size, Leave) = (crowd, address, size, leave);
            Node = new(this);
        }

        /// <summary>He has done something: others have waited longer now.</summary>
        public void Stir()
        {
            lock (crowd.households)
                if (Node.List is { } places)
                {
                    places.Remove(Node);
                    places.AddLast(Node);
                    Turn = ++crowd.turn;
                }
        }

        public void Dispose()
        {
            lock (crowd.households) crowd.Remove(address, this);
        }
    }

    /// <param name="leave">Called if he must go, perhaps a moment after he went by himself.</param>
    public Place Enter(string address, long size, Action leave)
    {
        var place = new Place(this, address, size, leave);
        var thrownOut = new List<Place>();
        lock (households)
        {
            while (held + size > room && held > 0)
            {
                var (most, household) = households.MaxBy(household => (household.Value.Held, -household.Value.Places.First!.Value.Turn));
                thrownOut.Add(household.Places.First!.Value);
                Remove(most, thrownOut[^1]);
            }
            if (!households.TryGetValue(address, out var own)) households[address] = own = new();
            own.Places.AddLast(place.Node);
            place.Turn = ++turn;
            (own.Held, held) = (own.Held + size, held + size);
        }
        foreach (var guest in thrownOut) guest.Leave();
        return place;
    }

    void Remove(string address, Place place)
    {
        if (place.Node.List == null) return;               // he went before
        var household = households[address];
        household.Places.Remove(place.Node);
        (household.Held, held) = (household.Held - place.Size, held - place.Size);
        if (household.Places.Count == 0) households.Remove(address);
    }
}

using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>Where others find a server that listens everywhere. The name of its machine leads there only in networks that know it.</summary>
public static class PublicAddress
{
    public static string Of(string listening) => listening.Replace("0.0.0.0", Address()).Replace("[::]", Address());

    /// <summary>The one of this machine's addresses from which it speaks to others. Nothing is sent.</summary>
    static string Address()
    {
        try
        {
            using var line = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            line.Connect(IPAddress.Parse("192.0.2.1"), 9);
            return ((IPEndPoint)line.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException) { return Environment.MachineName; }       // it is in no network
    }
}

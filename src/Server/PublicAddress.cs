using System.Net;
using System.Net.Sockets;

namespace Krelo.Server;

/// <summary>Replaces a wildcard address by one at which other machines reach this server. The host name would work only in networks that resolve it.</summary>
public static class PublicAddress
{
    public static string Of(string listening) => listening.Replace("0.0.0.0", Address()).Replace("[::]", Address());

    /// <summary>The local address of the default route. No packet is sent.</summary>
    static string Address()
    {
        try
        {
            using var line = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            line.Connect(IPAddress.Parse("192.0.2.1"), 9);
            return ((IPEndPoint)line.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException) { return Environment.MachineName; }  // no network
    }
}

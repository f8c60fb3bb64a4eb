#pragma once

struct ssl_ctx_st;

namespace engine {

// How the device is connected: not at all, by mobile data, or by Wi-Fi or cable. Desktops never report Mobile.
enum class Reachability { None, Mobile, Local };

// Tells how the device is connected, and holds the certificates that all connections trust.
class Network {
public:
    static Reachability Reach();
    // Has `Reach` return this value from now on, instead of asking the device.
    static void SetReach(Reachability reach);

    // Trusts the certificates of a PEM text in addition to the system's. Every server is checked against them.
    static void Trust(const std::string& certificates);
    // For classes that open connections: has a connection with these settings trust the system's certificates and those
    // added by `Trust`.
    static void UseTrusted(ssl_ctx_st* settings);
};

}  // namespace engine

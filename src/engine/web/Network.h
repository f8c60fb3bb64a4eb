#pragma once
#include <string>

struct ssl_ctx_st;

namespace engine {

enum class Reachability { None, Mobile, Local };  // no network, mobile data, Wi-Fi or cable

// Settings that all connections share: whether there is a network, and which servers are trusted.
class Network {
public:
    static Reachability Reach();
    static void SetReach(Reachability reach);  // replaces the device's own answer from now on

    // Trusts the certificates of a PEM text in addition to the system's. Every server is checked against them.
    static void Trust(const std::string& certificates);
    // For classes that open connections: has a connection with these settings trust the system's certificates and those
    // added by `Trust`.
    static void UseTrusted(ssl_ctx_st* settings);
};

}  // namespace engine

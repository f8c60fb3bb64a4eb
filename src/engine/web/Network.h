#pragma once
#include <string>

struct ssl_ctx_st;

namespace engine {

enum class Reachability { None, Mobile, Local };  // no network, carrier data, Wi-Fi or cable

// What all connections share: whether there is a network, and which servers are trusted.
class Network {
public:
    static Reachability Reach();
    static void SetReach(Reachability reach);  // from now on this holds, whatever the device says

    // Trusts the certificates in a PEM text besides those that the system trusts. Every server is checked.
    static void Trust(const std::string& certificates);
    // For the classes that connect: puts what is trusted into their settings.
    static void UseTrusted(ssl_ctx_st* settings);
};

}  // namespace engine

#include "engine/web/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <stdexcept>

#include "engine/Engine.h"

namespace engine {

namespace {

constexpr double kReachLifetime = 1;  // seconds for which `Network::Reach()` reuses the device's last answer

using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;
using Store = std::unique_ptr<X509_STORE, decltype(&X509_STORE_free)>;

// Returns the trusted certificates. All connections share them, because reading the system's certificates takes long.
X509_STORE* Trusted() {
    static const Store store = [] {
        Store fresh(X509_STORE_new(), X509_STORE_free);
        X509_STORE_set_default_paths(fresh.get());
        return fresh;
    }();
    return store.get();
}

struct NetworkState : Module {
    std::optional<Reachability> set;
    Reachability known = Reachability::None;
    double knownSince = -kReachLifetime;
};

NetworkState& State() { return Engine::Get<NetworkState>(); }

// Returns how the device is connected. The loopback interface counts, too, because the local server is reached through
// it.
Reachability AskDevice() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return Reachability::None;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> interfaces(first, freeifaddrs);
    for (const ifaddrs* each = first; each; each = each->ifa_next)
        if (each->ifa_addr && each->ifa_flags & IFF_UP && each->ifa_flags & IFF_RUNNING) return Reachability::Local;
    return Reachability::None;
}

}  // namespace

Reachability Network::Reach() {
    NetworkState& state = State();
    if (state.set) return *state.set;
    if (Clock::RealTime() - state.knownSince >= kReachLifetime) {
        state.known = AskDevice();
        state.knownSince = Clock::RealTime();
    }
    return state.known;
}

void Network::SetReach(Reachability reach) { State().set = reach; }

void Network::Trust(const std::string& certificates) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> text(
        BIO_new_mem_buf(certificates.data(), static_cast<int>(certificates.size())), BIO_free);
    size_t count = 0;
    for (; X509* next = PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr); ++count)
        X509_STORE_add_cert(Trusted(), Certificate(next, X509_free).get());
    ERR_clear_error();  // removes the error that OpenSSL reports at the end of the text
    if (count == 0) throw std::invalid_argument("there is no certificate to trust");
}

void Network::UseTrusted(ssl_ctx_st* settings) { SSL_CTX_set1_cert_store(settings, Trusted()); }

}  // namespace engine

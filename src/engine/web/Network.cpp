#include "engine/web/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <memory>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/Engine.h"

namespace engine {

namespace {

constexpr double kReachLifetime = 1;  // seconds until the device is asked again

using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;

struct NetworkState : Module {
    std::optional<Reachability> set;
    Reachability known = Reachability::None;
    double knownSince = -kReachLifetime;
    std::vector<Certificate> trusted;
};

NetworkState& State() { return Engine::Get<NetworkState>(); }

// The machine's own loop counts too: the local server is reached by it.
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
    while (X509* next = PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr)) {
        State().trusted.emplace_back(next, X509_free);
        ++count;
    }
    ERR_clear_error();  // the end of the text counts as one
    if (count == 0) throw std::invalid_argument("there is no certificate to trust");
}

void Network::AddTrusted(ssl_ctx_st* settings) {
    for (const Certificate& certificate : State().trusted)
        X509_STORE_add_cert(SSL_CTX_get_cert_store(settings), certificate.get());
}

}  // namespace engine

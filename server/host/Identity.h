#pragma once

namespace server {

// The key and certificate by which a server proves its identity. No authority has signed the certificate, so clients
// have to be told to trust it.
struct Identity {
    std::string key, certificate;  // as PEM texts

    static Identity Make();
    // Returns the identity stored in this folder, so that clients trust the server after a restart, too. Creates it if
    // there is none.
    static Identity KeptIn(const std::string& folder);
};

}  // namespace server

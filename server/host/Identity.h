#pragma once
#include <string>

namespace server {

// By what a server proves who it is. Nobody else vouches for its certificate, so clients have to be told to
// trust it.
struct Identity {
    std::string key, certificate;  // as PEM texts

    static Identity Make();
    // The one that is kept in this folder, so that clients trust the server after a restart too. It is made
    // when there is none yet.
    static Identity KeptIn(const std::string& folder);
};

}  // namespace server

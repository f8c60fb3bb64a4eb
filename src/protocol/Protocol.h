#pragma once
#include <string>
#include <string_view>

#include "protocol/Package.h"

class VekCipher;

// Builds the packages that the client sends, and takes messages out of those that it receives.
class Protocol {
public:
    explicit Protocol(const VekCipher& cipher) : cipher_(cipher) {}

    // Builds a request. If `id` is 0, the server doesn't respond to it. `body` is encrypted in place.
    std::string EncodeBytesForData(std::string_view route, uint32_t id, std::string& body) const;
    static std::string EncodeEmptyData(PackageType type);  // builds a package without a message, such as a heartbeat
    // Reads a message; its body stays encrypted. Throws ProtocolError if it isn't a message for a client.
    static ServerMessage DeCodeBytesForTarvik(std::string_view data);

private:
    const VekCipher& cipher_;
};

#pragma once
#include "protocol/Package.h"

class VekCipher;

// Builds the packages that the client sends, and takes messages out of those that it receives.
class Protocol {
public:
    explicit Protocol(const VekCipher& cipher) : cipher_(cipher) {}

    // Builds a request. If `id` is 0, the server doesn't respond to it. `body` is encrypted in place.
    std::string EncodeBytesForData(std::string_view route, uint32_t id, std::string& body) const;
    // Builds a package that needs no content, such as a heartbeat.
    static std::string EncodeEmptyData(PackageType type);
    // Reads a message that a client has received. The message's body stays encrypted. Throws ProtocolError if the data
    // isn't a message for a client.
    static ServerMessage DeCodeBytesForTarvik(std::string_view data);

private:
    const VekCipher& cipher_;
};

#pragma once
#include <string>
#include <string_view>

#include "protocol/Package.h"

class VekCipher;

// Builds the packages that the client sends, and takes messages out of those that it receives.
class Protocol {
public:
    explicit Protocol(const VekCipher& cipher) : cipher_(cipher) {}

    // A request; without an id, nobody answers it. `body` is enciphered in place.
    std::string EncodeBytesForData(std::string_view route, uint32_t id, std::string& body) const;
    static std::string EncodeEmptyData(PackageType type);  // for all that is no data
    // Its body is still enciphered. Throws ProtocolError when it is no message for a client.
    static ServerMessage DeCodeBytesForTarvik(std::string_view data);

private:
    const VekCipher& cipher_;
};

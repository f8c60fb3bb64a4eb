#pragma once
#include <stdexcept>

// The format of the data between client and game server. A frame of the connection contains whole packages, one after
// the other. A data package contains one message with its route or request id. Client and server both use these
// classes.

enum class PackageType : uint8_t {
    PKG_HANDSHAKE = 1,
    PKG_HANDSHAKE_ACK = 2,
    PKG_HEARTBEAT = 3,
    PKG_DATA = 4,
    PKG_KICK = 5,
};

struct Package {
    PackageType type;
    std::string_view body;  // content of the package; points into the frame
};

class PackageProtocol {
public:
    static constexpr size_t HEADER_LENGTH = 4;
    static constexpr size_t kLongestBody = 0xFFFFFF;

    // Builds a package; throws if `body` is too long.
    static std::string encode(PackageType type, std::string_view body);
    // Takes the next package off the front of `frame`. Returns nothing if the frame contains no further package.
    static std::optional<Package> decode(std::string_view& frame);
};

enum class MessageType : uint8_t { MSG_REQUEST = 0, MSG_NOTIFY = 1, MSG_RESPONSE = 2, MSG_PUSH = 3 };

// Thrown when the other side has sent malformed data.
class ProtocolError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A message between a client and the game server.
struct ServerMessage {
    MessageType type = MessageType::MSG_REQUEST;
    uint32_t id = 0;    // number of the request; 0 for pushes and for messages without a response
    std::string route;  // name of the request or push; empty for responses
    std::string body;   // the encrypted message
};

class MessageProtocol {
public:
    static constexpr size_t MSG_Route_Limit = 255;
    static constexpr uint32_t kHighestId = (1u << 28) - 1;

    static std::string encode(const ServerMessage& message);
    // Read a message. Return nothing for a kind of message that isn't meant for the receiver. Throw ProtocolError if
    // the message is malformed.
    static std::optional<ServerMessage> decodeForClient(std::string_view bytes);
    static std::optional<ServerMessage> decodeForServer(std::string_view bytes);
};

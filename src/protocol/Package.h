#pragma once
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// How client and game server pack what they say. A frame of the connection holds whole packages, one after
// the other; a data package holds one message with its route or request id. Both ends use this.

enum class PackageType : uint8_t {
    PKG_HANDSHAKE = 1,
    PKG_HANDSHAKE_ACK = 2,
    PKG_HEARTBEAT = 3,
    PKG_DATA = 4,
    PKG_KICK = 5,
};

struct Package {
    PackageType type;
    std::string_view body;  // a part of the frame
};

class PackageProtocol {
public:
    static constexpr size_t HEADER_LENGTH = 4;
    static constexpr size_t kLongestBody = 0xFFFFFF;

    static std::string encode(PackageType type, std::string_view body);  // throws when the body is too long
    // Takes the next whole package off the frame; nothing when none is left.
    static std::optional<Package> decode(std::string_view& frame);
};

enum class MessageType : uint8_t { MSG_REQUEST = 0, MSG_NOTIFY = 1, MSG_RESPONSE = 2, MSG_PUSH = 3 };

// Malformed data from the other end.
class ProtocolError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A message between a client and the game server.
struct ServerMessage {
    MessageType type = MessageType::MSG_REQUEST;
    uint32_t id = 0;    // of requests and their answers
    std::string route;  // of requests and pushes
    std::string body;   // enciphered
};

class MessageProtocol {
public:
    static constexpr size_t MSG_Route_Limit = 255;
    static constexpr uint32_t kHighestId = (1u << 28) - 1;

    static std::string encode(const ServerMessage& message);
    // Nothing for a kind of message that the receiver does not take; throws ProtocolError when it is malformed.
    static std::optional<ServerMessage> decodeForClient(std::string_view bytes);
    static std::optional<ServerMessage> decodeForServer(std::string_view bytes);
};

/*
 * Converts between bytes and two nested layers. A package is a type byte, a three-byte length with
 * the highest byte first, and a body. The body of a data package is a message: a type byte, then
 * the request id and the route as far as the type has them, then the content. Reading consumes the
 * bytes from the front, so the calls to the reader must follow the order in which they are
 * written. An incomplete package yields nothing, whereas a message that ends within its id or
 * route throws.
 */
#include "protocol/Package.h"

namespace {

// Reads from the front of received bytes and throws where they end too early.
class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}

    uint8_t Byte() {
        if (rest_.empty()) throw ProtocolError("a message ends too early");
        const auto byte = static_cast<uint8_t>(rest_.front());
        rest_.remove_prefix(1);
        return byte;
    }
    // Reads a number with seven bits in each byte, the lowest first. The highest bit says that another byte follows.
    uint32_t Id() {
        uint64_t id = 0;
        // Five bytes carry up to 35 bits, so the number is collected in 64 bits and compared with
        // the 32-bit limit at the end. AC 02 gives 0x2C + (2 << 7) = 300.
        for (int shift = 0; shift < 35; shift += 7) {
            const uint8_t byte = Byte();
            id |= static_cast<uint64_t>(byte & 0x7F) << shift;
            if (!(byte & 0x80)) {
                if (id > UINT32_MAX) break;
                return static_cast<uint32_t>(id);
            }
        }
        throw ProtocolError("a request id is too large");
    }
    std::string Route() {
        const size_t length = Byte();
        // Without this check, `substr` would quietly shorten the route, and `remove_prefix` would
        // go past the end.
        if (length > rest_.size()) throw ProtocolError("a route is longer than its message");
        const std::string route(rest_.substr(0, length));
        rest_.remove_prefix(length);
        return route;
    }
    std::string Rest() const { return std::string(rest_); }

private:
    std::string_view rest_;
};

bool HasId(MessageType type) { return type == MessageType::MSG_REQUEST || type == MessageType::MSG_RESPONSE; }
bool HasRoute(MessageType type) { return type != MessageType::MSG_RESPONSE; }

std::optional<ServerMessage> Decode(std::string_view bytes, bool fromServer) {
    Reader reader(bytes);
    ServerMessage message;
    // Bit 0 is ignored, and bits 1 to 3 are the type: 0x05 gives 2, a response.
    const int type = (reader.Byte() >> 1) & 7;
    const bool isServerType =
        type == static_cast<int>(MessageType::MSG_RESPONSE) || type == static_cast<int>(MessageType::MSG_PUSH);
    // This comes before the id and route are read, so a type for the other side returns nothing
    // even if the rest is malformed.
    if (type > static_cast<int>(MessageType::MSG_PUSH) || isServerType != fromServer) return std::nullopt;
    message.type = static_cast<MessageType>(type);
    if (HasId(message.type)) message.id = reader.Id();
    if (HasRoute(message.type)) message.route = reader.Route();
    message.body = reader.Rest();
    return message;
}

}  // namespace

std::string PackageProtocol::encode(PackageType type, std::string_view body) {
    if (body.size() > kLongestBody) throw ProtocolError("a package cannot hold so much");
    std::string package;
    package.reserve(HEADER_LENGTH + body.size());
    package += static_cast<char>(type);
    for (const int shift : {16, 8, 0}) package += static_cast<char>(body.size() >> shift);
    return package.append(body);
}

std::optional<Package> PackageProtocol::decode(std::string_view& frame) {
    if (frame.size() < HEADER_LENGTH) return std::nullopt;
    // The inner cast keeps bytes from 0x80 upwards from becoming negative numbers.
    const auto byte = [&](size_t at) { return static_cast<size_t>(static_cast<uint8_t>(frame[at])); };
    const size_t length = byte(1) << 16 | byte(2) << 8 | byte(3);
    if (frame.size() < HEADER_LENGTH + length) return std::nullopt;
    const Package package{static_cast<PackageType>(frame[0]), frame.substr(HEADER_LENGTH, length)};
    frame.remove_prefix(HEADER_LENGTH + length);
    return package;
}

std::string MessageProtocol::encode(const ServerMessage& message) {
    if (message.route.size() > MSG_Route_Limit) throw ProtocolError("Route is too long!");
    if (message.id > kHighestId) throw ProtocolError("no request id is left");
    std::string bytes(1, static_cast<char>(static_cast<int>(message.type) << 1));
    if (HasId(message.type)) {
        uint32_t id = message.id;
        // The cast keeps the lowest eight bits. For 300, the loop adds AC, and 02 follows after
        // it.
        for (; id >= 0x80; id >>= 7) bytes += static_cast<char>(id | 0x80);
        bytes += static_cast<char>(id);
    }
    if (HasRoute(message.type)) (bytes += static_cast<char>(message.route.size())) += message.route;
    return bytes += message.body;
}

std::optional<ServerMessage> MessageProtocol::decodeForClient(std::string_view bytes) { return Decode(bytes, true); }
std::optional<ServerMessage> MessageProtocol::decodeForServer(std::string_view bytes) { return Decode(bytes, false); }

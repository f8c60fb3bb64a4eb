/*
 * Puts the layers together for the client: the body is encrypted, wrapped in a message and then in
 * a package. Receiving only takes the message apart.
 */
#include "protocol/Protocol.h"

#include "protocol/VekCipher.h"

std::string Protocol::EncodeBytesForData(std::string_view route, uint32_t id, std::string& body) const {
    cipher_.Encrypt(body);
    const MessageType type = id == 0 ? MessageType::MSG_NOTIFY : MessageType::MSG_REQUEST;
    return PackageProtocol::encode(PackageType::PKG_DATA,
                                   MessageProtocol::encode({type, id, std::string(route), body}));
}

std::string Protocol::EncodeEmptyData(PackageType type) {
    // The content isn't quite empty: a request with the id 1 and no route takes the three bytes 00
    // 01 00.
    return PackageProtocol::encode(type, MessageProtocol::encode({MessageType::MSG_REQUEST, 1, "", ""}));
}

ServerMessage Protocol::DeCodeBytesForTarvik(std::string_view data) {
    auto message = MessageProtocol::decodeForClient(data);
    if (!message) throw ProtocolError("not a message for a client");
    return *std::move(message);
}

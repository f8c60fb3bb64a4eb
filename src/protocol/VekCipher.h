#pragma once
#include <string>
#include <string_view>

// Enciphers the bodies of messages. The server hands over the key when a connection begins, itself
// enciphered with the key that client and server are built with. Every body starts afresh, so what protects
// the traffic is the connection's own encryption.
class VekCipher {
public:
    // The key under which session keys travel has 16 characters. Without one, it is that of the settings that client
    // and server are built with: assets/System/HandshakeKey.txt.
    explicit VekCipher(std::string handshakeKey = "") : handshakeKey_(std::move(handshakeKey)) {}

    // Takes the session key out of the handshake's token, and returns 0. Returns -1 and keeps the old key if the length
    // is wrong; throws if the token is malformed.
    int setKey(const std::string& token);
    bool HasKey() const { return !key_.empty(); }

    // Four characters that go into the key of every body; each handshake brings others.
    std::string serino;
    static std::string SerialOf(const std::string& token);  // its last ones; throws when it is too short

    // In place. The two directions differ. Both throw before there are a key and a serial.
    void Encrypt(std::string& data) const;  // from the client to the server
    void Decrypt(std::string& data) const;  // from the server to the client

    // For the server: a new session key and serial, and the token that tells them to the client.
    std::string MakeKey();

private:
    void Apply(std::string& data, std::string_view serial) const;
    const std::string& HandshakeKey();

    std::string handshakeKey_;
    std::string key_;
};

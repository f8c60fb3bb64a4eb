#pragma once

// Encrypts the bodies of messages. The server sends the key when a connection begins, encrypted with the key that is
// built into client and server. The cipher starts again with each body, so the real protection is the encryption of the
// connection itself.
class VekCipher {
public:
    // `handshakeKey` encrypts the session keys and has 16 characters. If it is empty, the key that is built into client
    // and server is used: assets/System/HandshakeKey.txt.
    explicit VekCipher(std::string handshakeKey = "") : handshakeKey_(std::move(handshakeKey)) {}

    // Takes the session key out of the handshake's token, and returns 0. Returns -1 and keeps the old key if the length
    // is wrong; throws if the token is malformed.
    int setKey(const std::string& token);
    bool HasKey() const { return !key_.empty(); }

    // Four characters from the token of the latest handshake (SerialOf). They are used for encrypting each body, in
    // addition to the session key.
    std::string serino;
    // Returns the last four characters of the token; throws if it is too short.
    static std::string SerialOf(const std::string& token);

    // `Encrypt` and `Decrypt` change the text in place. Each direction is encrypted differently. Both functions throw
    // as long as there is no key or serial.
    void Encrypt(std::string& data) const;  // for data from the client to the server
    void Decrypt(std::string& data) const;  // for data from the server to the client

    // For the server: sets a new session key and serial. Returns the token with which the handshake sends both to the
    // client.
    std::string MakeKey();

private:
    void Apply(std::string& data, std::string_view serial) const;
    const std::string& HandshakeKey();

    std::string handshakeKey_;
    std::string key_;
};

/*
 * Mixes the session key and a four-character serial into a table of 256 bytes, and XORs the text
 * with the bytes drawn from it. The session key travels in a token that is encrypted with the
 * handshake key. `MakeKey` sets key and serial together, but after `setKey` the caller must set
 * `serino` before any text can be processed.
 */
#include "protocol/VekCipher.h"

#include "engine/data/Crypto.h"
#include "protocol/AES.h"
#include "protocol/AesCipher.h"

namespace {
constexpr size_t kSerialLength = 4, kLongestKey = 256, kUsualKey = 32;
}

const std::string& VekCipher::HandshakeKey() {
    if (handshakeKey_.empty()) handshakeKey_ = AES::AESKEY();
    return handshakeKey_;
}

int VekCipher::setKey(const std::string& token) {
    const Bytes key = AesCipher::Decrypt(FromBase64(token), HandshakeKey());
    // Checked before the assignment, so that a refused token leaves the old key in place.
    if (key.empty() || key.size() > kLongestKey) return -1;
    key_ = AsText(key);
    return 0;
}

std::string VekCipher::SerialOf(const std::string& token) {
    if (token.size() < kSerialLength) throw CryptoError("the token is too short");
    return token.substr(token.size() - kSerialLength);
}

std::string VekCipher::MakeKey() {
    const Bytes key = RandomBytes(kUsualKey);
    const std::string token = ToBase64(AesCipher::Encrypt(key, HandshakeKey()));
    key_ = AsText(key);
    serino = SerialOf(token);
    return token;
}

void VekCipher::Encrypt(std::string& data) const {
    const std::string_view used = std::string_view(serino).substr(0, kSerialLength);
    // The reversed serial is what makes the two directions differ: "qNwO" is used as "OwNq".
    Apply(data, std::string(used.rbegin(), used.rend()));
}
void VekCipher::Decrypt(std::string& data) const { Apply(data, serino); }

void VekCipher::Apply(std::string& data, std::string_view serial) const {
    // Also keeps the remainder by `key_.size()` below from dividing by zero.
    if (!HasKey() || serial.size() < kSerialLength) throw CryptoError("there is no session key yet");
    std::array<uint8_t, 256> state;
    for (size_t i = 0; i < state.size(); ++i) state[i] = static_cast<uint8_t>(i);
    uint8_t j = 0;
    for (size_t i = 0; i < state.size(); ++i) {
        j = static_cast<uint8_t>(j + state[i] + key_[i % key_.size()] + serial[i % kSerialLength]);
        std::swap(state[i], state[j]);
    }
    uint8_t i = j = 0;
    for (char& byte : data) {
        // Both indices are single bytes and wrap from 255 to 0, so they stay inside the table for
        // texts of any length.
        j = static_cast<uint8_t>(j + state[++i]);
        std::swap(state[i], state[j]);
        byte = static_cast<char>(byte ^ state[static_cast<uint8_t>(state[i] + state[j])]);
    }
}

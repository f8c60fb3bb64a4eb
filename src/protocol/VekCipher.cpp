#include "protocol/VekCipher.h"

#include "engine/data/Crypto.h"
#include "protocol/AES.h"

namespace {
constexpr size_t kStartLength = 16, kSerialLength = 4, kLongestKey = 256, kUsualKey = 32;
}

std::span<const uint8_t> VekCipher::HandshakeKey() {
    if (handshakeKey_.empty()) handshakeKey_ = AES::AESKEY();
    return AsBytes(handshakeKey_);
}

bool VekCipher::setKey(const std::string& token) {
    const Bytes wrapped = FromBase64(token);
    if (wrapped.size() < kStartLength || token.size() < kSerialLength) throw CryptoError("the token is too short");
    const std::span<const uint8_t> bytes = wrapped;
    const Bytes key = DecryptAes(bytes.subspan(kStartLength), HandshakeKey(), bytes.first(kStartLength));
    if (key.empty() || key.size() > kLongestKey) return false;
    key_ = AsText(key);
    serial_ = token.substr(token.size() - kSerialLength);
    return true;
}

std::string VekCipher::MakeKey() {
    const Bytes key = RandomBytes(kUsualKey);
    Bytes wrapped = RandomBytes(kStartLength);
    const Bytes cipher = EncryptAes(key, HandshakeKey(), wrapped);
    wrapped.insert(wrapped.end(), cipher.begin(), cipher.end());
    const std::string token = ToBase64(wrapped);
    key_ = AsText(key);
    serial_ = token.substr(token.size() - kSerialLength);
    return token;
}

void VekCipher::Encrypt(std::string& data) const { Apply(data, {serial_.rbegin(), serial_.rend()}); }
void VekCipher::Decrypt(std::string& data) const { Apply(data, serial_); }

void VekCipher::Apply(std::string& data, const std::string& serial) const {
    if (!HasKey()) throw CryptoError("there is no session key yet");
    std::array<uint8_t, 256> state;
    for (size_t i = 0; i < state.size(); ++i) state[i] = static_cast<uint8_t>(i);
    uint8_t j = 0;
    for (size_t i = 0; i < state.size(); ++i) {
        j = static_cast<uint8_t>(j + state[i] + key_[i % key_.size()] + serial[i % kSerialLength]);
        std::swap(state[i], state[j]);
    }
    uint8_t i = j = 0;
    for (char& byte : data) {
        j = static_cast<uint8_t>(j + state[++i]);
        std::swap(state[i], state[j]);
        byte = static_cast<char>(byte ^ state[static_cast<uint8_t>(state[i] + state[j])]);
    }
}

#pragma once
#include <stdexcept>

#include "engine/data/Bytes.h"

namespace engine {

// Thrown when data can't be decoded or decrypted.
class CryptoError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

std::string ToHex(std::span<const uint8_t> bytes);  // returns two digits for each byte, with letters in lower case
std::string ToBase64(std::span<const uint8_t> bytes);
Bytes FromBase64(std::string_view text);  // throws a CryptoError if the text isn't valid Base64

Bytes Md5(std::span<const uint8_t> bytes);
Bytes Sha256(std::span<const uint8_t> bytes);

Bytes RandomBytes(size_t count);  // returns unpredictable bytes, which are fit for keys

// AES in CBC mode with PKCS#7 padding. The key has 16, 24 or 32 bytes, the start vector 16.
Bytes EncryptAes(std::span<const uint8_t> plain, std::span<const uint8_t> key, std::span<const uint8_t> start);
Bytes DecryptAes(std::span<const uint8_t> cipher, std::span<const uint8_t> key, std::span<const uint8_t> start);

// Ed25519 signatures. Both keys have 32 bytes, a signature 64.
Bytes Sign(std::span<const uint8_t> message, std::span<const uint8_t> privateKey);
bool IsSignedBy(std::span<const uint8_t> publicKey, std::span<const uint8_t> message,
                std::span<const uint8_t> signature);
Bytes PublicKeyOf(std::span<const uint8_t> privateKey);

}  // namespace engine

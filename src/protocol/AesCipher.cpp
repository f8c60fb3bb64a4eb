/*
 * Encrypts with a new random start vector on each call and puts it in front of the cipher text, so
 * that decryption needs only the key and equal plain texts give different results.
 */
#include "protocol/AesCipher.h"

#include "engine/data/Crypto.h"

static constexpr size_t kStartLength = 16;

Bytes AesCipher::Encrypt(const Bytes& plain, std::string_view key) {
    Bytes result = RandomBytes(kStartLength);
    const Bytes cipher = EncryptAes(plain, AsBytes(key), result);
    result.insert(result.end(), cipher.begin(), cipher.end());
    return result;
}

Bytes AesCipher::Decrypt(const Bytes& cipher, std::string_view key) {
    if (cipher.size() < kStartLength) throw CryptoError("the cipher text is too short");
    const std::span<const uint8_t> bytes = cipher;
    return DecryptAes(bytes.subspan(kStartLength), AsBytes(key), bytes.first(kStartLength));
}

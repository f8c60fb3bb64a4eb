/*
 * Encrypts and decrypts with a key from the game's settings. The text versions wrap those for
 * bytes and carry the cipher as Base64.
 */
#include "protocol/AES.h"

#include "engine/content/Assets.h"
#include "engine/data/Crypto.h"

static constexpr size_t kBuiltInKeyLength = 16;

std::string AES::AESKEY() {
    const auto setting = Assets::Current().Open("System/HandshakeKey.txt");
    if (!setting) throw CryptoError("the settings lack the handshake key");
    // Takes at most 16 characters, so whatever follows them, such as a line break, isn't part of
    // the key.
    return std::string(setting->Text().substr(0, kBuiltInKeyLength));
}

Bytes AES::AESEncrypt(const Bytes& plain) {
    const std::string key = AESKEY();
    return EncryptAes(plain, AsBytes(key), AsBytes(key));
}

Bytes AES::AESDecrypt(const Bytes& cipher) {
    const std::string key = AESKEY();
    return DecryptAes(cipher, AsBytes(key), AsBytes(key));
}

std::string AES::AESEncrypt(const std::string& text) { return ToBase64(AESEncrypt(Bytes(text.begin(), text.end()))); }
std::string AES::AESDecrypt(const std::string& text) { return std::string(AsText(AESDecrypt(FromBase64(text)))); }

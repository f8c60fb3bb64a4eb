#include "engine/data/Crypto.h"

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace engine {

namespace {

[[noreturn]] void Fail(const char* what) {
    char reason[256] = "";
    if (const auto code = ERR_get_error()) ERR_error_string_n(code, reason, sizeof(reason));
    ERR_clear_error();
    throw CryptoError(fmt::format("{} {}", what, reason));
}

Bytes Digest(const EVP_MD* kind, std::span<const uint8_t> bytes) {
    Bytes digest(static_cast<size_t>(EVP_MD_get_size(kind)));
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, kind, nullptr)) Fail("no digest:");
    return digest;
}

using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using DigestContext = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

Bytes RunAes(bool encrypt, std::span<const uint8_t> input, std::span<const uint8_t> key,
             std::span<const uint8_t> start) {
    const EVP_CIPHER* kind = key.size() == 16   ? EVP_aes_128_cbc()
                             : key.size() == 24 ? EVP_aes_192_cbc()
                             : key.size() == 32 ? EVP_aes_256_cbc()
                                                : nullptr;
    if (!kind || start.size() != 16) throw CryptoError("an AES key or start vector has a wrong length");
    const CipherContext context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes output(input.size() + 16);
    int length = 0, rest = 0;
    if (!EVP_CipherInit_ex(context.get(), kind, nullptr, key.data(), start.data(), encrypt) ||
        !EVP_CipherUpdate(context.get(), output.data(), &length, input.data(), static_cast<int>(input.size())) ||
        !EVP_CipherFinal_ex(context.get(), output.data() + length, &rest))
        Fail("AES failed:");
    output.resize(static_cast<size_t>(length + rest));
    return output;
}

Key PrivateKey(std::span<const uint8_t> bytes) {
    Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, bytes.data(), bytes.size()), EVP_PKEY_free);
    if (!key) Fail("not a private key:");
    return key;
}

}  // namespace

std::string ToHex(std::span<const uint8_t> bytes) { return fmt::format("{:02x}", fmt::join(bytes, "")); }

std::string ToBase64(std::span<const uint8_t> bytes) {
    // The text is one character longer than needed, because the library adds a zero at the end.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int length =
        EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    text.resize(static_cast<size_t>(length));
    return text;
}

Bytes FromBase64(std::string_view text) {
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    Bytes bytes(text.size() / 4 * 3);
    // Refuses spaces and wrong padding, which the library would accept.
    const bool wellFormed = text.size() % 4 == 0 && text.find_first_of(" \t\r\n") == text.npos &&
                            std::min(text.find('='), text.size()) == text.size() - padding;
    if (!wellFormed || EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()),
                                       static_cast<int>(text.size())) < 0) {
        ERR_clear_error();
        throw CryptoError("a text is not base64");
    }
    bytes.resize(bytes.size() - padding);
    return bytes;
}

Bytes Md5(std::span<const uint8_t> bytes) { return Digest(EVP_md5(), bytes); }
Bytes Sha256(std::span<const uint8_t> bytes) { return Digest(EVP_sha256(), bytes); }

Bytes RandomBytes(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) Fail("no random numbers:");
    return bytes;
}

Bytes EncryptAes(std::span<const uint8_t> plain, std::span<const uint8_t> key, std::span<const uint8_t> start) {
    return RunAes(true, plain, key, start);
}
Bytes DecryptAes(std::span<const uint8_t> cipher, std::span<const uint8_t> key, std::span<const uint8_t> start) {
    return RunAes(false, cipher, key, start);
}

Bytes Sign(std::span<const uint8_t> message, std::span<const uint8_t> privateKey) {
    const Key key = PrivateKey(privateKey);
    const DigestContext context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    Bytes signature(64);
    size_t length = signature.size();
    if (!EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) ||
        !EVP_DigestSign(context.get(), signature.data(), &length, message.data(), message.size()))
        Fail("no signature:");
    return signature;
}

bool IsSignedBy(std::span<const uint8_t> publicKey, std::span<const uint8_t> message,
                std::span<const uint8_t> signature) {
    const Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, publicKey.data(), publicKey.size()),
                  EVP_PKEY_free);
    const DigestContext context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const bool valid =
        key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) &&
        EVP_DigestVerify(context.get(), signature.data(), signature.size(), message.data(), message.size()) == 1;
    ERR_clear_error();
    return valid;
}

Bytes PublicKeyOf(std::span<const uint8_t> privateKey) {
    Bytes bytes(32);
    size_t length = bytes.size();
    if (!EVP_PKEY_get_raw_public_key(PrivateKey(privateKey).get(), bytes.data(), &length)) Fail("no public key:");
    return bytes;
}

}  // namespace engine

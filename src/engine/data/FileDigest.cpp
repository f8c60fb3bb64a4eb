#include "engine/data/FileDigest.h"

#include <openssl/evp.h>

#include <fstream>

#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace engine {

Bytes Md5OfFile(const std::string& path) {
    std::ifstream file(Files::Resolve(path), std::ios::binary);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (!context || !EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr)) throw CryptoError("no digest");
    std::vector<char> piece(1 << 16);
    while (file.read(piece.data(), static_cast<std::streamsize>(piece.size())) || file.gcount() > 0)
        EVP_DigestUpdate(context.get(), piece.data(), static_cast<size_t>(file.gcount()));
    if (!file.eof() || file.bad()) throw FileError("cannot read " + path);
    Bytes digest(static_cast<size_t>(EVP_MD_get_size(EVP_md5())));
    EVP_DigestFinal_ex(context.get(), digest.data(), nullptr);
    return digest;
}

}  // namespace engine

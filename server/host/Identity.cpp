#include "server/host/Identity.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <filesystem>

#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace server {

namespace {

// Certificates are valid at any time, because the machine's clock may be wrong when a certificate is made.
constexpr const char *kBegin = "19700101000000Z", *kEnd = "99991231235959Z";

std::string ToText(const std::function<int(BIO*)>& write) {
    const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
    char* text = nullptr;
    if (!write(memory.get())) throw std::runtime_error("no certificate could be made");
    const long length = BIO_get_mem_data(memory.get(), &text);
    return std::string(text, static_cast<size_t>(length));
}

}  // namespace

Identity Identity::Make() {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509* x509 = certificate.get();
    X509_set_version(x509, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(x509), 1);
    ASN1_TIME_set_string_X509(X509_getm_notBefore(x509), kBegin);
    ASN1_TIME_set_string_X509(X509_getm_notAfter(x509), kEnd);
    X509_set_pubkey(x509, key.get());
    // Clients look up trusted certificates by name. So each certificate gets a name of its own, or it could be confused
    // with that of another server.
    const std::string own = "localhost " + ToHex(RandomBytes(8));
    X509_NAME* name = X509_get_subject_name(x509);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, AsBytes(own).data(), -1, -1, 0);
    X509_set_issuer_name(x509, name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    X509_add_ext(x509, names, -1);
    X509_EXTENSION_free(names);
    X509_sign(x509, key.get(), EVP_sha256());
    return {ToText([&](BIO* out) {
                return PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
            }),
            ToText([&](BIO* out) { return PEM_write_bio_X509(out, x509); })};
}

Identity Identity::KeptIn(const std::string& folder) {
    // Gives only the owner access to the folder, before the key is written into it. If the file system has no
    // permissions, the server starts all the same.
    Files::CreateFolder(folder);
    std::error_code ignored;
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
    const std::string keyFile = folder + "/key.pem", certificateFile = folder + "/certificate.pem";
    if (Files::Exists(keyFile) && Files::Exists(certificateFile))
        return {Files::ReadText(keyFile), Files::ReadText(certificateFile)};
    const Identity identity = Make();
    Files::Write(keyFile, identity.key);
    Files::Write(certificateFile, identity.certificate);
    return identity;
}

}  // namespace server

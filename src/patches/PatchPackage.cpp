#include "patches/PatchPackage.h"

#include "engine/data/Crypto.h"
#include "engine/data/WholeNumber.h"

namespace {

constexpr size_t kSignatureSize = 64;  // bytes of the signature with which a package begins; the signed text follows
// The time of signing stands in a Lua comment before the script. So older versions of the app, which don't expect a
// time, can run the script as well.
constexpr std::string_view kBeforeTime = "--[[", kAfterTime = "]]";

}  // namespace

Bytes PatchPackage::Sign(std::span<const uint8_t> privateKey) const {
    const std::string text = fmt::format("{}{}{}{}", kBeforeTime, time, kAfterTime, script);
    Bytes package = engine::Sign(AsBytes(text), privateKey);
    package.insert(package.end(), text.begin(), text.end());
    return package;
}

std::optional<PatchPackage> PatchPackage::Read(std::string_view package, std::span<const uint8_t> publicKey) {
    if (package.size() < kSignatureSize) return std::nullopt;
    const std::string_view text = package.substr(kSignatureSize);
    if (!engine::IsSignedBy(publicKey, AsBytes(text), AsBytes(package.substr(0, kSignatureSize)))) return std::nullopt;
    const size_t end = text.starts_with(kBeforeTime) ? text.find(kAfterTime) : text.npos;
    const auto time = end == text.npos ? std::nullopt
                                       : ParseWhole<int64_t>(text.substr(kBeforeTime.size(), end - kBeforeTime.size()));
    if (!time) return PatchPackage{std::string(text)};
    return PatchPackage{std::string(text.substr(end + kAfterTime.size())), *time};
}

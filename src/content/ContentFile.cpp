/*
 * Turns file names into content keys, hashes files and masks bundles. The hash carries its state
 * in its return value, so a file of any length is hashed with one small buffer. Masking and
 * unmasking overwrite the same first bytes in place, so a bundle's size and the rest of its
 * content stay as they are.
 */
#include "content/ContentFile.h"

#include <cstdio>

#include "engine/content/Bundle.h"
#include "engine/device/Files.h"

// Must be as long as the bundle signature, because each overwrites the other exactly.
static constexpr std::string_view kMask = "Karnvelde";
static_assert(kMask.size() == Bundle::kSignature.size());

std::string ContentKeyOf(std::string_view file) {
    constexpr std::string_view asTheyAre[] = {"motion/", "scenes/", "sprites/"}, text = ".xml";
    std::string key = ToLower(file);
    // Returns before the suffix is looked at: "Config.xml" becomes "assets/config.xml", not a
    // ".prefab" key.
    if (key.find('/') == key.npos) return "assets/" + key;
    // The folders are compared after lowering the case, so "Scenes/City.xml" also keeps its suffix
    // and becomes "scenes/city.xml".
    const bool isTemplate =
        key.ends_with(text) && std::ranges::none_of(asTheyAre, [&](auto folder) { return key.starts_with(folder); });
    return isTemplate ? key.replace(key.size() - text.size(), text.size(), ".prefab") : key;
}

uint64_t GetFnv64(std::span<const uint8_t> bytes, uint64_t soFar) {
    // Multiplies before the XOR, as FNV-1 demands; the other order gives different hashes. The
    // product wraps modulo 2^64. Empty input returns `soFar` unchanged.
    for (const uint8_t byte : bytes) soFar = soFar * 0x100000001b3 ^ byte;
    return soFar;
}

std::optional<uint64_t> GetFnv64OfFile(const std::string& path) {
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(Files::Resolve(path).c_str(), "rb"),
                                                               std::fclose);
    if (!file) return std::nullopt;
    // The reads already fetch 64 KB at a time, so a second buffer in the stream would only add
    // copying.
    std::setvbuf(file.get(), nullptr, _IONBF, 0);
    std::array<uint8_t, 64 << 10> piece;
    uint64_t checksum = GetFnv64({});
    while (const size_t length = std::fread(piece.data(), 1, piece.size(), file.get()))
        checksum = GetFnv64(std::span(piece).first(length), checksum);
    // fread returns 0 both at the end of the file and on an error. Without this check, a partly
    // read file would yield a hash that looks valid.
    if (std::ferror(file.get())) return std::nullopt;
    return checksum;
}

void MaskBundle(Bytes& file) {
    // A file shorter than the mask is left as it is.
    if (file.size() >= kMask.size()) std::ranges::copy(kMask, file.begin());
}

void UnmaskBundle(Bytes& file) {
    // Writes the signature without looking at the old bytes, so call it only for a bundle that is
    // masked.
    if (file.size() >= kMask.size()) std::ranges::copy(Bundle::kSignature, file.begin());
}

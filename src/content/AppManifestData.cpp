/*
 * Turns the content list into a zipped JSON file and back. A file stores its folder as an index
 * into `dirs`, which SetKey fills and KeyOf resolves. Read unpacks, parses and then checks keys
 * before dependencies, and every standard exception on the way reaches the caller as
 * WrongManifest.
 */
#include "content/AppManifestData.h"

#include "engine/data/Json.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"

BIND(AppManifestData::File, name, dirId)
BIND(AppManifestData::Info, checksum, size, version, localStreaming)
BIND(AppManifestData::Asset, dependencies, isProtect)
BIND(AppManifestData, version, dirs, binarys, assets)

static const char* const kContentName = "manifest.json";

// Folders may be stored with "\" or "/"; both give the same key. An index outside `dirs` makes
// at() throw, which is why CheckKeys tests the index first.
std::string AppManifestData::KeyOf(const File& file) const {
    std::string folder = dirs.at(file.dirId);
    std::ranges::replace(folder, '\\', '/');
    return folder + "/" + file.name;
}

void AppManifestData::SetKey(File& file, std::string_view key) {
    const size_t slash = key.rfind('/');
    if (slash == key.npos) throw WrongManifest(fmt::format("{} stands in no folder", key));
    file.name = key.substr(slash + 1);
    const auto dir = std::ranges::find(dirs, key.substr(0, slash));
    if (dirs.size() > UINT16_MAX) throw WrongManifest("too many folders");
    // For a new folder, `dir` is the end, so the difference is the old size, which is the index
    // that the folder gets below. It must be taken before emplace_back, which can invalidate
    // `dir`. For "ui/shop.prefab" and empty `dirs`, the name is "shop.prefab" and dirId is 0.
    file.dirId = static_cast<uint16_t>(dir - dirs.begin());
    if (dir == dirs.end()) dirs.emplace_back(key.substr(0, slash));
}

Bytes AppManifestData::Write() const {
    const std::string text = ToJson(*this).ToText();
    return Zip({{kContentName, {text.begin(), text.end()}}});
}

AppManifestData AppManifestData::Read(std::span<const uint8_t> file) {
    try {
        const std::vector<ZipEntry> entries = Unzip(file, kLargest);
        if (entries.empty() || entries[0].name != kContentName) throw WrongManifest("an archive, but no manifest");
        auto manifest = FromJson<AppManifestData>(Json::Parse(AsText(entries[0].content)));
        manifest.CheckKeys();
        manifest.CheckDependencies();
        return manifest;
    } catch (const WrongManifest&) {
        throw;
    } catch (const std::exception& damage) {
        throw WrongManifest(damage.what());
    }
}

void AppManifestData::CheckKeys() const {
    // One set serves both lists, so a bundle can't share its key with another kind of file either.
    std::unordered_set<std::string> keys;
    const auto check = [&](const File& file) {
        if (file.dirId >= dirs.size()) throw WrongManifest(file.name + " stands in no folder");
        std::string key = KeyOf(file);
        if (!Files::Inside("content", key)) throw WrongManifest(key + " leads out of the content's folder");
        // The key has been moved into the call, so the message builds it again.
        if (!keys.insert(std::move(key)).second) throw WrongManifest(KeyOf(file) + " comes twice");
    };
    std::ranges::for_each(binarys, check);
    std::ranges::for_each(assets, check);
}

// Throws if a bundle needs a missing one, or if bundles need each other in a circle.
void AppManifestData::CheckDependencies() const {
    // Puts the bundles in an order in which each comes after those it needs. If 0 needs 1, `met`
    // starts as {1}, and 0 follows when its count falls to zero. If both need each other, `met`
    // stays empty and 0 < 2 throws. A dependency listed twice is counted twice and also met twice.
    std::vector<std::vector<uint32_t>> neededBy(assets.size());
    std::vector<size_t> unmet(assets.size());
    std::vector<uint32_t> met;
    for (uint32_t i = 0; i < assets.size(); ++i) {
        for (const uint32_t needed : assets[i].dependencies) {
            if (needed >= assets.size()) throw WrongManifest(assets[i].name + " needs a bundle that is not there");
            neededBy[needed].push_back(i);
        }
        unmet[i] = assets[i].dependencies.size();
        if (unmet[i] == 0) met.push_back(i);
    }
    // `met` grows during the loop, so it is walked by index; iterators could become invalid.
    for (size_t next = 0; next < met.size(); ++next)
        for (const uint32_t user : neededBy[met[next]])
            if (--unmet[user] == 0) met.push_back(user);
    if (met.size() < assets.size()) throw WrongManifest("some bundles need each other");
}

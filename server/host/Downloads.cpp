#include "server/host/Downloads.h"

#include <filesystem>

#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"
#include "server/host/SharedTables.h"

namespace server {

namespace {

constexpr std::string_view kBundles = "prod/master", kVersion = "Android-", kPacked = ".zip";
constexpr std::string_view kTables = "tables/";

// Returns the MD5 in the client's format for videos, in which a byte below 16 has only one digit.
std::string ShortMd5(const std::string& md5) {
    std::string text;
    for (size_t i = 0; i < md5.size(); ++i)
        if (i % 2 == 1 || md5[i] != '0') text += md5[i];
    return text;
}

}  // namespace

int64_t Downloads::NewestVersion() const {
    int64_t newest = 0;
    const std::string bundles = fmt::format("{}/{}", folder_, kBundles);
    if (!Files::FolderExists(bundles)) return newest;
    for (const std::string& name : Files::ListFolders(bundles)) {
        int64_t version = 0;
        if (!name.starts_with(kVersion)) continue;
        std::from_chars(name.data() + kVersion.size(), name.data() + name.size(), version);
        newest = std::max(newest, version);
    }
    return newest;
}

std::vector<std::string> Downloads::List(const std::string& kind, std::string_view suffix) const {
    const std::string folder = folder_ + "/" + kind;
    if (!Files::FolderExists(folder)) return {};
    std::vector<std::string> names = Files::List(folder);
    std::erase_if(names, [&](const std::string& name) { return !name.ends_with(suffix); });
    return names;
}

Downloads::Known& Downloads::Look(const std::string& path) {
    const int64_t size = Files::Size(path);
    const int64_t changedAt = std::filesystem::last_write_time(path).time_since_epoch().count();
    Known& known = known_[path];
    if (known.size != size || known.changedAt != changedAt) known = {size, changedAt};
    return known;
}

const std::string& Downloads::Md5Of(const std::string& file) {
    const std::string path = folder_ + "/" + file;
    std::string& md5 = Look(path).md5;
    if (md5.empty()) md5 = ToHex(Md5(Files::Read(path)));
    return md5;
}

Json Downloads::Tables() {
    Json list = Json::Array();
    for (const auto& [name, md5] : SharedTables::Current().Digests()) {
        Json table;
        table.Set("fileName", name);
        table.Set("url", fmt::format("{}/{}{}{}", address_, kTables, name, kPacked));
        table.Set("md5", md5);
        list.Add(std::move(table));
    }
    return list;
}

Json Downloads::Languages() {
    Json list = Json::Array();
    for (const std::string& name : List("languages", ".txt")) {
        Json language;
        language.Set("fileName", name);
        language.Set("md5", Md5Of("languages/" + name));
        list.Add(std::move(language));
    }
    return list;
}

Json Downloads::VideoDigests() {
    Json digests = Json::Object();
    for (const std::string& name : List("videos", ".mp4"))
        digests.Set(name.substr(0, name.rfind('.')), ShortMd5(Md5Of("videos/" + name)));
    return digests;
}

Json Downloads::VideoSizes() {
    Json sizes = Json::Object();
    for (const std::string& name : List("videos", ".mp4"))
        sizes.Set(name.substr(0, name.rfind('.')), Files::Size(folder_ + "/videos/" + name));
    return sizes;
}

std::optional<std::string> Downloads::Read(std::string_view path) {
    if (path.starts_with(kTables) && path.ends_with(kPacked))
        return SharedTables::Current().Packed(
            path.substr(kTables.size(), path.size() - kTables.size() - kPacked.size()));
    const auto find = [&](std::string_view name) {
        const auto file = Files::Inside(folder_, name);
        return file && Files::Exists(*file) ? file : std::nullopt;
    };
    if (const auto file = find(path)) return std::string(AsText(Files::Read(*file)));
    if (!path.ends_with(kPacked)) return std::nullopt;
    path.remove_suffix(kPacked.size());
    const auto file = find(path);
    if (!file) return std::nullopt;
    std::string& packed = Look(*file).packed;
    if (packed.empty()) packed = AsText(Zip({{std::string(path.substr(path.rfind('/') + 1)), Files::Read(*file)}}));
    return packed;
}

}  // namespace server

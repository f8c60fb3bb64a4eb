#include "Downloads.h"

#include <pugixml.hpp>

#include "BuildRecord.h"
#include "TableScripts.h"
#include "content/AppManifestData.h"
#include "content/ContentFile.h"
#include "engine/content/Bundle.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"
#include "engine/text/Unicode.h"

namespace {

constexpr std::string_view kVersion = "Android-";
constexpr uint32_t kDelivered = 1;  // the version that apps are delivered with

// Content that isn't put into bundles: the game needs it before it can download anything, it belongs to one build, it
// is built into other files, or it is downloaded in another way.
constexpr std::string_view kOthers[] = {"System/", "ui/",     "scenes/Loading.xml", "tables/",
                                        "sounds/", "videos/", "language/",          "patches/"};

// The file of a bundle, and the names of the templates that it copies.
struct BundleSource {
    Bytes file;
    std::vector<std::string> copied;
};
using BundleSources = std::map<std::string, BundleSource>;

void FindCopied(const pugi::xml_node& node, std::vector<std::string>& copied) {
    for (const pugi::xml_node& child : node.children()) {
        if (child.name() == std::string_view("copy")) copied.push_back(ToLower(child.attribute("of").value()));
        FindCopied(child, copied);
    }
}

void AddBundle(const std::string& root, const std::string& file, BundleSources& bundles) {
    const Bytes content = Files::Read(root + "/" + file);
    BundleSource bundle{Bundle::Pack({{file, content}}), {}};
    if (file.ends_with(".xml")) FindCopied(engine::XmlFile(file, AsText(content)).Root(), bundle.copied);
    if (!bundles.emplace(ContentKeyOf(file), std::move(bundle)).second)
        throw std::runtime_error(fmt::format("{}: another file has the same name but for its case", file));
}

BundleSources FindSources(const std::string& assets, const std::string& package) {
    BundleSources bundles;
    for (const std::string& file : Files::ListAll(assets))
        if (std::ranges::none_of(kOthers, [&](auto other) { return file.starts_with(other); }))
            AddBundle(assets, file, bundles);
    // Adds the built sounds and patches, whose sources kOthers leaves out.
    for (const auto& [folder, suffix] : {std::pair("Sound/", ".ogg"), std::pair("GameDll/", ".bytes")}) {
        if (!Files::FolderExists(package + "/" + folder)) continue;
        for (const std::string& file : Files::ListAll(package + "/" + folder))
            if (file.ends_with(suffix)) AddBundle(package, folder + file, bundles);
    }
    return bundles;
}

// Returns the places of the bundles whose templates this one copies. It names them by their paths, or only by their
// names if they are in Prefab2.
std::vector<uint32_t> DependenciesOf(const BundleSource& bundle, const BundleSources& bundles) {
    std::set<uint32_t> places;
    for (const std::string& name : bundle.copied)
        for (const char* folder : {"", "prefab2/"})
            if (const auto found = bundles.find(fmt::format("{}{}.prefab", folder, name)); found != bundles.end())
                places.insert(static_cast<uint32_t>(std::distance(bundles.begin(), found)));
    return {places.begin(), places.end()};
}

std::string FolderOf(const std::string& service, uint32_t version) {
    return fmt::format("{}/{}{}", service, kVersion, version);
}

uint32_t NewestVersion(const std::string& service) {
    uint32_t newest = 0;
    if (!Files::FolderExists(service)) return newest;
    for (const std::string& name : Files::ListFolders(service))
        if (name.starts_with(kVersion))
            newest = std::max(newest, static_cast<uint32_t>(std::stoul(name.substr(kVersion.size()))));
    return newest;
}

// Returns the path of the file with the highest number that a version ever had. Devices may have a version that was
// withdrawn later, so its number is not used again.
std::string LastNumber(const std::string& service) { return service + "/last"; }
uint32_t LastVersion(const std::string& service, uint32_t newest) {
    if (newest == 0 || !Files::Exists(LastNumber(service))) return newest;
    return std::max(newest, static_cast<uint32_t>(std::stoul(Files::ReadText(LastNumber(service)))));
}

// The bundles that a version lists, by their keys.
using Entries = std::map<std::string, AppManifestData::Asset>;
Entries EntriesOf(const std::string& service, uint32_t version) {
    const auto manifest = AppManifestData::Read(Files::Read(FolderOf(service, version) + "/manifest"));
    Entries entries;
    for (const auto& entry : manifest.assets) entries[manifest.KeyOf(entry)] = entry;
    return entries;
}

bool IsIn(const Entries& entries, const std::string& key, uint64_t checksum) {
    const auto found = entries.find(key);
    return found != entries.end() && found->second.checksum == checksum;
}

// Returns the manifest of the next version. Bundles that `known` lacks get the new version.
AppManifestData ListBundles(const BundleSources& bundles, const Entries& known, uint32_t version) {
    AppManifestData manifest;
    manifest.version = version;
    for (const auto& [key, bundle] : bundles) {
        AppManifestData::Asset& entry = manifest.assets.emplace_back();
        manifest.SetKey(entry, key);
        entry.checksum = GetFnv64(bundle.file);
        entry.size = static_cast<uint32_t>(bundle.file.size());
        entry.dependencies = DependenciesOf(bundle, bundles);
        entry.version = IsIn(known, key, entry.checksum) ? known.at(key).version : version;
    }
    return manifest;
}

}  // namespace

uint32_t WriteBundles(const std::string& assets, const std::string& package, const std::string& folder) {
    BundleSources bundles = FindSources(assets, package);
    const std::string service = folder + "/prod/master";
    const uint32_t newest = NewestVersion(service), last = LastVersion(service, newest);
    if (newest >= kDelivered)
        std::erase_if(bundles, [delivered = EntriesOf(service, kDelivered)](const auto& bundle) {
            return IsIn(delivered, bundle.first, GetFnv64(bundle.second.file));
        });
    const Entries known = newest > kDelivered ? EntriesOf(service, newest) : Entries();
    const AppManifestData manifest = ListBundles(bundles, known, last + 1);
    const auto isNew = [&](const auto& entry) { return entry.version == manifest.version; };
    const bool isSame = bundles.size() == known.size() && std::ranges::none_of(manifest.assets, isNew);
    if (newest > 0 && newest == last && isSame) return newest;

    // The version is written beside its place and moved there, so that the service offers it only when it is complete.
    const std::string begun = service + "/begun";
    Files::Delete(begun);
    for (const auto& entry : manifest.assets)
        if (isNew(entry) && manifest.version > kDelivered)
            Files::Write(fmt::format("{}/resource/{}", begun, manifest.KeyOf(entry)),
                         bundles.at(manifest.KeyOf(entry)).file);
    Files::Write(begun + "/manifest", manifest.Write());
    Files::Write(LastNumber(service), fmt::format("{}", manifest.version));
    Files::Move(begun, FolderOf(service, manifest.version));
    return manifest.version;
}

void WriteOtherDownloads(const std::vector<DescribedTable>& tables, const std::string& assets,
                         const std::string& folder) {
    BuildRecord tableFiles(folder + "/tables");
    for (const DescribedTable& table : tables) {
        const std::string text = TextOf(table);
        tableFiles.Make(table.name + ".txt", text, [&] { return Bytes(text.begin(), text.end()); });
    }
    tableFiles.Finish();
    BuildRecord languages(folder + "/languages");
    for (const std::string& name : Files::List(assets + "/language")) {
        const Bytes content = Files::Read(fmt::format("{}/language/{}", assets, name));
        languages.Make(name, AsText(content), [&] { return content; });
    }
    languages.Finish();
}

void WritePackagedManifest(const std::string& package) {
    AppManifestData manifest;
    manifest.version = kDelivered;
    Files::Write(package + "/AssetBundle/manifest", manifest.Write());
}

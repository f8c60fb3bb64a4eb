#include "Downloads.h"

#include <charconv>
#include <pugixml.hpp>

#include "BuildRecord.h"
#include "TableScripts.h"
#include "content/AppManifestData.h"
#include "content/ContentFile.h"
#include "engine/content/Bundle.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"

namespace {

constexpr const char* kVersion = "Android-";

// The folders whose files the game loads by their paths, and how it calls them there.
struct Source {
    const char *folder, *suffix, *calledAs;
};
constexpr Source kSources[] = {
    {"ArtPrefab/", ".xml", ".prefab"}, {"Material/", ".mat", ".mat"}, {"Model/", ".xml", ".prefab"},
    {"Prefab2/", ".xml", ".prefab"},   {"Sound/", ".ogg", ".ogg"},
};

std::string ToLower(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}

// Bundles by their keys, with the names of the templates that each of them copies.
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

void FindSources(const std::string& root, BundleSources& bundles) {
    for (const Source& source : kSources) {
        if (!Files::FolderExists(root + "/" + source.folder)) continue;
        for (const std::string& file : Files::ListAll(root + "/" + source.folder)) {
            if (!file.ends_with(source.suffix)) continue;
            const std::string name = source.folder + file;
            const std::string key =
                ToLower(name.substr(0, name.size() - std::string_view(source.suffix).size()) + source.calledAs);
            const Bytes content = Files::Read(root + "/" + name);
            BundleSource bundle{Bundle::Pack({{name, content}}), {}};
            if (name.ends_with(".xml")) FindCopied(engine::XmlFile(name, AsText(content)).Root(), bundle.copied);
            if (!bundles.emplace(key, std::move(bundle)).second)
                throw std::runtime_error(fmt::format("{}: another file has the same name but for its case", name));
        }
    }
}

// A copied template goes by its path, or only by its name when it stands in Prefab2.
std::vector<uint32_t> DependenciesOf(const BundleSource& bundle, const BundleSources& bundles) {
    std::set<uint32_t> places;
    for (const std::string& name : bundle.copied)
        for (const char* folder : {"", "prefab2/"})
            if (const auto found = bundles.find(fmt::format("{}{}.prefab", folder, name)); found != bundles.end())
                places.insert(static_cast<uint32_t>(std::distance(bundles.begin(), found)));
    return {places.begin(), places.end()};
}

AppManifestData NewestManifest(const std::string& folder) {
    AppManifestData newest;
    if (!Files::FolderExists(folder)) return newest;
    for (const std::string& name : Files::ListFolders(folder)) {
        const std::string manifest = fmt::format("{}/{}/manifest", folder, name);
        if (!name.starts_with(kVersion) || !Files::Exists(manifest)) continue;
        if (AppManifestData data = AppManifestData::Read(Files::Read(manifest)); data.version > newest.version)
            newest = std::move(data);
    }
    return newest;
}

}  // namespace

uint32_t WriteBundles(const std::string& assets, const std::string& package, const std::string& folder) {
    BundleSources bundles;
    FindSources(assets, bundles);
    FindSources(package, bundles);

    const std::string service = folder + "/prod/master";
    const AppManifestData old = NewestManifest(service);
    std::map<std::string, const AppManifestData::Asset*> known;
    for (const auto& entry : old.assets) known[old.KeyOf(entry)] = &entry;

    // A version is made beside its place, so that the service offers it only when it is complete.
    AppManifestData manifest;
    manifest.version = old.version + 1;
    const std::string version = fmt::format("{}/{}{}", service, kVersion, manifest.version), begun = service + "/begun";
    Files::Delete(begun);
    bool hasChanged = bundles.size() != known.size();
    for (const auto& [key, bundle] : bundles) {
        AppManifestData::Asset& entry = manifest.assets.emplace_back();
        manifest.SetKey(entry, key);
        entry.checksum = GetFnv64(bundle.file);
        entry.size = static_cast<uint32_t>(bundle.file.size());
        entry.dependencies = DependenciesOf(bundle, bundles);
        const auto before = known.find(key);
        const bool isSame = before != known.end() && before->second->checksum == entry.checksum;
        entry.version = isSame ? before->second->version : manifest.version;
        if (isSame) continue;
        hasChanged = true;
        Files::Write(fmt::format("{}/resource/{}", begun, key), bundle.file);
    }
    if (!hasChanged) return old.version;
    Files::Write(begun + "/manifest", manifest.Write());
    Files::Move(begun, version);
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
    for (const auto& [from, to] : {std::pair("/language", "/languages"), std::pair("/videos", "/videos")}) {
        if (!Files::FolderExists(assets + from)) continue;
        BuildRecord copies(folder + to);
        for (const std::string& name : Files::List(assets + from)) {
            const Bytes content = Files::Read(fmt::format("{}{}/{}", assets, from, name));
            copies.Make(name, AsText(content), [&] { return content; });
        }
        copies.Finish();
    }
}

void WritePackagedManifest(const std::string& package) {
    AppManifestData manifest;
    manifest.version = 1;
    Files::Write(package + "/AssetBundle/manifest", manifest.Write());
}

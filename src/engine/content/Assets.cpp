#include "engine/content/Assets.h"

#include <filesystem>

#include "engine/content/Bundle.h"
#include "engine/device/Files.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr double kSecondsPerFrame = 0.005;  // seconds of each frame that may be spent on loads over several frames
constexpr size_t kLongestChain = 50;        // how deeply assets may be nested, such as templates inside templates

std::unordered_map<std::type_index, AssetKind>& Kinds() {
    static std::unordered_map<std::type_index, AssetKind> kinds;
    return kinds;
}

// Returns the folder `assets`, which contains the game's content as source files. A delivered game has it beside the
// program. A program in a build folder finds it in the current folder, otherwise beside the build folder.
std::string SourceFolder() {
    const fs::path program = fs::path(Files::PackageFolder()).parent_path();
    if (Files::FolderExists(program / "assets")) return program / "assets";
    return Files::FolderExists("assets") ? "assets" : program.parent_path() / "assets";
}

// Compares names without their case. Downloaded files have names in lower case, but folders may spell the same names
// with capitals; List must return such a file only once.
struct LessWithoutCase {
    bool operator()(const std::string& a, const std::string& b) const {
        return std::ranges::lexicographical_compare(
            a, b, {}, [](unsigned char letter) { return std::tolower(letter); },
            [](unsigned char letter) { return std::tolower(letter); });
    }
};

}  // namespace

// ---- Kinds of assets ----

bool Assets::Teach(const std::type_info& type, AssetKind kind) {
    kind.type = &type;
    Kinds()[type] = std::move(kind);
    return true;
}

AssetKind& Assets::KindOf(const std::type_info& type) {
    const auto found = Kinds().find(type);
    if (found == Kinds().end()) throw std::invalid_argument("no files hold a " + ReadableName(type));
    return found->second;
}

const AssetKind* Assets::KindOfFile(std::string_view name, const std::type_info& wanted) {
    const auto fits = [&](const AssetKind& kind) {
        return std::any_of(kind.suffixes.begin(), kind.suffixes.end(),
                           [&](const std::string& suffix) { return name.ends_with(suffix); });
    };
    const auto asked = Kinds().find(wanted);
    if (asked != Kinds().end() && fits(asked->second)) return &asked->second;
    for (const auto& [type, kind] : Kinds())
        if (kind.isUsual && fits(kind)) return &kind;
    return nullptr;
}

const std::type_info* Assets::ClassOfFile(std::string_view name) {
    const AssetKind* kind = KindOfFile(name, typeid(Asset));
    return kind ? kind->type : nullptr;
}

// ---- Finding files and assets ----

Assets::Assets() : folders_{Files::PackageFolder(), SourceFolder()} {}
Assets::~Assets() {
    for (Bundle* bundle : bundles_) bundle->isOpen_ = false;
}

void Assets::AddFolder(std::string folder) {
    folders_.push_back(std::move(folder));
    fullNames_.clear();
}

std::optional<AssetFile> Assets::Open(std::string_view name) const {
    // The keys that the game trusts are never read from bundles or downloads, because these could replace them.
    const bool isKey = name.starts_with("System/") && name.ends_with("Key.txt");
    for (auto bundle = bundles_.rbegin(); !isKey && bundle != bundles_.rend(); ++bundle)
        if (const ZipEntry* file = (*bundle)->FindFile(name)) return AssetFile{file->name, "", file->content};
    if (source_ && !isKey)
        if (auto content = source_->ReadFile(name)) return AssetFile{std::string(name), "", *std::move(content)};
    for (auto folder = folders_.rbegin(); folder != folders_.rend(); ++folder) {
        const auto path = Files::Inside(*folder, name);
        if (path && Files::Exists(*path)) return AssetFile{std::string(name), *path, Files::Read(*path)};
    }
    return std::nullopt;
}

bool Assets::Has(std::string_view name) const {
    const auto isIn = [&](const std::string& folder) {
        const auto path = Files::Inside(folder, name);
        return path && Files::Exists(*path);
    };
    return std::any_of(bundles_.begin(), bundles_.end(),
                       [&](const Bundle* bundle) { return bundle->FindFile(name); }) ||
           (source_ && source_->HasFile(name)) || std::any_of(folders_.begin(), folders_.end(), isIn);
}

std::vector<std::string> Assets::List(const std::string& folder) const {
    std::set<std::string, LessWithoutCase> names;
    for (const std::string& root : folders_)
        if (Files::FolderExists(root + "/" + folder))
            for (const std::string& name : Files::ListAll(root + "/" + folder)) names.insert(folder + "/" + name);
    for (const Bundle* bundle : bundles_)
        for (const ZipEntry& file : bundle->Files())
            if (file.name.starts_with(folder + "/")) names.insert(file.name);
    if (source_)
        for (std::string& name : source_->ListFiles(folder)) names.insert(std::move(name));
    return {names.begin(), names.end()};
}

bool Assets::HasFile(const AssetKind& kind, const std::string& name) const {
    return std::any_of(kind.suffixes.begin(), kind.suffixes.end(),
                       [&](const std::string& suffix) { return Has(name.ends_with(suffix) ? name : name + suffix); });
}

// Returns the full name of a file. For a short name, adds the first of `kind.folders` that has such a file. If there is
// none, returns `name` unchanged.
std::string Assets::FullName(const AssetKind& kind, const std::string& name) const {
    if (HasFile(kind, name)) return name;
    for (const std::string& folder : kind.folders)
        if (HasFile(kind, folder + name)) return folder + name;
    return name;
}

Ref<Asset> Assets::Find(const std::type_info& type, std::string_view name) {
    Key key(type, name);
    if (const auto found = loaded_.find(key); found != loaded_.end()) return found->second;
    const AssetKind& kind = KindOf(type);
    const auto [full, isNew] = fullNames_.try_emplace(key);
    if (isNew) full->second = FullName(kind, key.second);
    key.second = full->second;
    if (const auto found = loaded_.find(key); found != loaded_.end()) return found->second;

    if (std::find(loading_.begin(), loading_.end(), key) != loading_.end() || loading_.size() == kLongestChain) {
        LogError("{} consists of itself, or of too many others", key.second);
        return nullptr;
    }
    loading_.push_back(key);
    Ref<Asset> asset = Load(kind, key.second);
    loading_.pop_back();
    if (asset) loaded_[key] = asset;
    return asset;
}

Ref<Asset> Assets::Load(const AssetKind& kind, const std::string& name) {
    for (const std::string& suffix : kind.suffixes)
        if (const auto file = Open(name.ends_with(suffix) ? name : name + suffix)) return Read(kind, *file, name);
    return kind.make ? Make(kind, name, [&] { return kind.make(name); }) : nullptr;
}

Ref<Asset> Assets::Read(const AssetKind& kind, const AssetFile& file, const std::string& name) {
    return Make(kind, name, [&] { return kind.read(file); });
}

// Creates an asset by calling `step`. If that throws, logs the reason and returns the stand-in for this kind of asset,
// if it has one, so that the game goes on.
template <class Step>
Ref<Asset> Assets::Make(const AssetKind& kind, const std::string& name, const Step& step) {
    Ref<Asset> asset;
    if (!Guarded(name.c_str(), [&] { asset = step(); }) && kind.standIn) asset = kind.standIn(name);
    if (asset) asset->SetName(name);
    return asset;
}

Ref<Asset> Assets::Get(const std::type_info& type, std::string_view name) {
    if (Ref<Asset> asset = Find(type, name)) return asset;
    const auto [place, isNew] = standIns_.try_emplace(Key(type, name));
    if (isNew) {
        const AssetKind& kind = KindOf(type);
        if (kind.await) place->second = kind.await(std::string(name));
        if (!place->second) LogError("there is no {} {}", kind.word, name);
        if (!place->second && kind.standIn) place->second = kind.standIn(std::string(name));
        if (place->second) place->second->SetName(std::string(name));
    }
    return place->second;
}

// ---- Unloading ----

void Assets::UnloadUnused() {
    standIns_.clear();
    // Repeated, because freeing a template may release the last reference to a picture.
    while (std::erase_if(loaded_, [](const auto& entry) { return entry.second.IsOnlyOwner(); }) > 0) {
    }
}

void Assets::Forget(const Ref<Asset>& asset) {
    std::erase_if(loaded_, [&](const auto& entry) { return entry.second == asset; });
}

void Assets::ForgetAll() {
    loaded_.clear();
    fullNames_.clear();
    standIns_.clear();
    onForgetAll();
}

// ---- Loads that take several frames ----

void AssetRequest::Abort() {
    steps_.clear();
    progress_ = 1;
}

Ref<AssetRequest> Assets::LoadLater(const std::type_info& type, std::string name) {
    return Enqueue({[this, &type, name = std::move(name)] { return Find(type, name); }});
}

Ref<AssetRequest> Assets::Enqueue(std::vector<std::function<Ref<Asset>()>> steps) {
    auto request = MakeRef<AssetRequest>();
    request->steps_ = std::move(steps);
    requests_.push_back(request);
    return request;
}

void Assets::OnPhase(Phase phase) {
    if (phase != Phase::Network || requests_.empty()) return;
    const double end = Clock::RealTime() + kSecondsPerFrame;
    do {
        const Ref<AssetRequest> request = requests_.front();
        if (request->nextStep_ < request->steps_.size()) {
            if (Ref<Asset> asset = request->steps_[request->nextStep_++]())
                request->assets_.push_back(std::move(asset));
            request->progress_ = static_cast<float>(request->nextStep_) / static_cast<float>(request->steps_.size());
        }
        if (request->nextStep_ >= request->steps_.size()) {
            request->progress_ = 1;
            std::erase(requests_, request);
        }
    } while (!requests_.empty() && Clock::RealTime() < end);
}

}  // namespace engine

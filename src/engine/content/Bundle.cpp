#include "engine/content/Bundle.h"

#include "engine/device/Files.h"

namespace engine {

namespace {
// The first entry in the archive of every bundle. Because of it, all bundles begin with the same bytes (kSignature).
const ZipEntry kFormat{"bundle", {'1'}};
}  // namespace

Bytes Bundle::Pack(std::vector<ZipEntry> files) {
    files.insert(files.begin(), kFormat);
    return Zip(files);
}

Ref<Bundle> Bundle::Open(const std::string& path) { return Open(Files::Read(path)); }

std::vector<ZipEntry> Bundle::Unpack(std::span<const uint8_t> file) {
    std::vector<ZipEntry> files = Unzip(file);
    if (files.empty() || files[0].name != kFormat.name || files[0].content != kFormat.content)
        throw ZipError("an archive, but no bundle that this game can read");
    files.erase(files.begin());
    return files;
}

Ref<Bundle> Bundle::Open(std::span<const uint8_t> file) { return MakeRef<Bundle>(Unpack(file)); }

Bundle::Bundle(std::vector<ZipEntry> files) : files_(std::move(files)) {
    Assets& assets = Assets::Current();
    assets.bundles_.push_back(this);
    assets.fullNames_.clear();
}

void Bundle::Close(Loaded loaded) {
    if (!std::exchange(isOpen_, false)) return;
    Assets& assets = Assets::Current();
    std::erase(assets.bundles_, this);
    assets.fullNames_.clear();
    if (loaded == Loaded::Forget)
        for (const auto& asset : loaded_) assets.Forget(asset);
    loaded_.clear();
    files_.clear();
}

const ZipEntry* Bundle::FindFile(std::string_view name) const {
    const auto found = std::find_if(files_.begin(), files_.end(), [&](const auto& file) { return file.name == name; });
    return found == files_.end() ? nullptr : &*found;
}

Ref<Asset> Bundle::Load(const ZipEntry& file, const std::type_info& wanted) {
    const AssetKind* kind = Assets::KindOfFile(file.name, wanted);
    if (!kind) return nullptr;
    Assets& assets = Assets::Current();
    const std::string name = file.name.substr(0, file.name.find_last_of('.'));
    Ref<Asset> asset = assets.Read(*kind, {file.name, "", file.content}, name);
    if (!asset) return nullptr;
    assets.loaded_[{*kind->type, name}] = asset;
    loaded_.push_back(asset);
    return asset;
}

std::vector<Ref<Asset>> Bundle::LoadAll(const std::type_info& wanted) {
    std::vector<Ref<Asset>> all;
    for (const ZipEntry& file : files_)
        if (Ref<Asset> asset = Load(file, wanted)) all.push_back(std::move(asset));
    return all;
}

Ref<AssetRequest> Bundle::LoadAllLater(const std::type_info& wanted) {
    std::vector<std::function<Ref<Asset>()>> steps;
    for (size_t i = 0; i < files_.size(); ++i)
        steps.push_back([self = Handle(this), i, &wanted]() -> Ref<Asset> {
            return self && self->isOpen_ ? self->Load(self->files_[i], wanted) : nullptr;
        });
    return Assets::Current().Enqueue(std::move(steps));
}

}  // namespace engine

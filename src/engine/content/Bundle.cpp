#include "engine/content/Bundle.h"

#include <zip.h>

#include <algorithm>
#include <stdexcept>

#include "engine/Log.h"

namespace engine {

namespace {

// Comes first and is not packed, so that all bundles begin alike.
constexpr const char* kFormatFile = "bundle";
constexpr std::string_view kFormat = "1";
constexpr zip_uint64_t kMostBytes = 512u << 20;  // of one file; a larger one is damaged or meant to do harm

std::string ReasonOf(zip_error_t& error) {
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    return reason;
}

}  // namespace

Bundle::Archive::~Archive() { zip_discard(file); }

Bundle::Bundle() = default;
Bundle::~Bundle() { Close(); }

Ref<Bundle> Bundle::Open(const std::string& path) {
    int code = 0;
    zip_t* zip = zip_open(path.c_str(), ZIP_RDONLY, &code);
    if (!zip) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        throw std::runtime_error(path + ": " + ReasonOf(error));
    }
    auto bundle = MakeRef<Bundle>();
    bundle->archive_ = std::make_unique<Archive>();
    bundle->archive_->file = zip;
    bundle->Start();
    return bundle;
}

Ref<Bundle> Bundle::Open(std::vector<uint8_t> file) {
    auto bundle = MakeRef<Bundle>();
    bundle->archive_ = std::make_unique<Archive>();
    Archive& archive = *bundle->archive_;
    archive.memory = std::move(file);
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(archive.memory.data(), archive.memory.size(), 0, &error);
    if (source) archive.file = zip_open_from_source(source, ZIP_RDONLY, &error);
    if (!archive.file) {
        zip_source_free(source);
        throw std::runtime_error("a bundle in memory: " + ReasonOf(error));
    }
    bundle->Start();
    return bundle;
}

void Bundle::Start() {
    const zip_int64_t count = zip_get_num_entries(archive_->file, 0);
    for (zip_int64_t i = 0; i < count; ++i) {
        const char* name = zip_get_name(archive_->file, i, 0);
        if (name && std::string_view(name) != kFormatFile) files_.emplace_back(name);
    }
    Assets& assets = Assets::Current();
    assets.bundles_.push_back(this);
    assets.fullNames_.clear();
}

void Bundle::Close(Loaded loaded) {
    if (!archive_) return;
    archive_.reset();
    Assets& assets = Assets::Current();
    std::erase(assets.bundles_, this);
    assets.fullNames_.clear();
    if (loaded == Loaded::Forget)
        for (const auto& asset : loaded_) assets.Forget(asset);
    loaded_.clear();
}

std::optional<std::vector<uint8_t>> Bundle::Read(std::string_view file) const {
    if (!archive_) return std::nullopt;
    const zip_int64_t index = zip_name_locate(archive_->file, std::string(file).c_str(), 0);
    zip_stat_t facts;
    if (index < 0 || zip_stat_index(archive_->file, index, 0, &facts) != 0 || facts.size > kMostBytes)
        return std::nullopt;
    zip_file_t* entry = zip_fopen_index(archive_->file, index, 0);
    if (!entry) return std::nullopt;
    std::vector<uint8_t> bytes(facts.size);
    const zip_int64_t read = zip_fread(entry, bytes.data(), bytes.size());
    zip_fclose(entry);
    if (read != static_cast<zip_int64_t>(bytes.size())) {
        LogError("{} is damaged inside its bundle", file);
        return std::nullopt;
    }
    return bytes;
}

Ref<Asset> Bundle::Load(const std::string& file, const std::type_info& wanted) {
    const AssetKind* kind = Assets::KindOfFile(file, wanted);
    auto bytes = kind ? Read(file) : std::nullopt;
    if (!bytes) return nullptr;
    Assets& assets = Assets::Current();
    const std::string name = file.substr(0, file.find_last_of('.'));
    Ref<Asset> asset = assets.Read(*kind, {file, "", std::move(*bytes)}, name);
    if (!asset) return nullptr;
    assets.loaded_[{*kind->type, name}] = asset;
    loaded_.push_back(asset);
    return asset;
}

std::vector<Ref<Asset>> Bundle::LoadAll(const std::type_info& wanted) {
    std::vector<Ref<Asset>> all;
    for (const std::string& file : files_)
        if (Ref<Asset> asset = Load(file, wanted)) all.push_back(std::move(asset));
    return all;
}

Ref<AssetRequest> Bundle::LoadAllLater(const std::type_info& wanted) {
    std::vector<std::function<Ref<Asset>()>> steps;
    for (const std::string& file : files_)
        steps.push_back(
            [self = Handle(this), file, &wanted]() -> Ref<Asset> { return self ? self->Load(file, wanted) : nullptr; });
    return Assets::Current().Enqueue(std::move(steps));
}

std::vector<uint8_t> BundleWriter::Write() const {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(nullptr, 0, 0, &error);
    zip_t* zip = source ? zip_open_from_source(source, ZIP_CREATE | ZIP_TRUNCATE, &error) : nullptr;
    if (!zip) throw std::runtime_error("cannot write a bundle: " + ReasonOf(error));
    zip_source_keep(source);
    const auto add = [&](const std::string& name, const void* bytes, size_t size, int packing) {
        zip_source_t* content = zip_source_buffer(zip, bytes, size, 0);
        const zip_int64_t index = zip_file_add(zip, name.c_str(), content, ZIP_FL_OVERWRITE);
        if (index < 0) throw std::runtime_error("cannot put " + name + " into a bundle: " + zip_strerror(zip));
        zip_set_file_compression(zip, index, packing, 0);
        zip_file_set_dostime(zip, index, 0, 0x21, 0);  // 1980, so that the same files give the same bytes
    };
    add(kFormatFile, kFormat.data(), kFormat.size(), ZIP_CM_STORE);
    for (const auto& [name, bytes] : files_) add(name, bytes.data(), bytes.size(), ZIP_CM_DEFLATE);
    if (zip_close(zip) != 0) throw std::runtime_error(std::string("cannot write a bundle: ") + zip_strerror(zip));

    std::vector<uint8_t> result;
    zip_stat_t facts;
    if (zip_source_stat(source, &facts) == 0 && zip_source_open(source) == 0) {
        result.resize(facts.size);
        zip_source_read(source, result.data(), result.size());
        zip_source_close(source);
    }
    zip_source_free(source);
    return result;
}

}  // namespace engine

#pragma once
#include "engine/content/Assets.h"
#include "engine/data/Zip.h"

namespace engine {

// Several assets in one file, as the content service delivers them: a ZIP archive whose entries are named like
// the files of the folder `assets`. While a bundle is open, everything in it is also found by its name.
class Bundle : public Object {
public:
    // The first bytes of every bundle.
    static constexpr std::array<uint8_t, 9> kSignature = {'P', 'K', 3, 4, 20, 0, 0, 0, 0};
    // Packs files into a bundle. The same files always give the same bytes.
    static Bytes Pack(std::vector<ZipEntry> files);

    // `Unpack` and `Open` throw with the reason if the file is damaged or isn't a bundle.
    static std::vector<ZipEntry> Unpack(std::span<const uint8_t> file);
    static Ref<Bundle> Open(const std::string& path);
    static Ref<Bundle> Open(std::span<const uint8_t> file);
    explicit Bundle(std::vector<ZipEntry> files);
    ~Bundle() override { Close(); }

    const std::vector<ZipEntry>& Files() const { return files_; }
    const ZipEntry* FindFile(std::string_view name) const;

    // Loads all assets in the order in which they were packed. Files whose suffix fits the wanted class become that
    // class.
    std::vector<Ref<Asset>> LoadAll(const std::type_info& wanted = typeid(Asset));
    Ref<AssetRequest> LoadAllLater(const std::type_info& wanted = typeid(Asset));

    // What happens to the assets that were loaded from the bundle when it is closed. Those in use stay valid in both
    // cases. With `Forget`, the next request for their name loads them again.
    enum class Loaded { Keep, Forget };
    void Close(Loaded loaded = Loaded::Keep);

private:
    friend class Assets;
    Ref<Asset> Load(const ZipEntry& file, const std::type_info& wanted);

    std::vector<ZipEntry> files_;
    std::vector<Ref<Asset>> loaded_;
    bool isOpen_ = true;
};

}  // namespace engine

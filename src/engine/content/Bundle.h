#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Assets.h"

struct zip;

namespace engine {

// Several assets in one file, as the content service delivers them: a ZIP archive whose entries are named like
// the files of the folder `assets`. While a bundle is open, everything in it is also found by its name.
class Bundle : public Object {
public:
    // The first bytes of every bundle.
    static constexpr std::array<uint8_t, 9> kSignature = {'P', 'K', 3, 4, 10, 0, 0, 0, 0};

    // Both throw with the reason when it is no readable bundle.
    static Ref<Bundle> Open(const std::string& path);
    static Ref<Bundle> Open(std::vector<uint8_t> file);
    Bundle();
    ~Bundle() override;

    const std::vector<std::string>& Files() const { return files_; }
    std::optional<std::vector<uint8_t>> Read(std::string_view file) const;

    // Every asset in it, in the order in which it was written. A file that can become the wanted class does.
    std::vector<Ref<Asset>> LoadAll(const std::type_info& wanted = typeid(Asset));
    Ref<AssetRequest> LoadAllLater(const std::type_info& wanted = typeid(Asset));

    // Assets that were loaded from it stay with those who hold them; the next load by name may bring new ones.
    enum class Loaded { Keep, Forget };
    void Close(Loaded loaded = Loaded::Keep);
    bool IsOpen() const { return archive_ != nullptr; }

private:
    friend class Assets;
    struct Archive {
        std::vector<uint8_t> memory;  // of a bundle that was opened from there
        zip* file = nullptr;
        ~Archive();
    };
    void Start();
    Ref<Asset> Load(const std::string& file, const std::type_info& wanted);

    std::unique_ptr<Archive> archive_;
    std::vector<std::string> files_;
    std::vector<Ref<Asset>> loaded_;
};

// Puts a bundle together. The same files always give the same bytes.
class BundleWriter {
public:
    void Add(std::string name, std::vector<uint8_t> bytes) { files_.emplace_back(std::move(name), std::move(bytes)); }
    std::vector<uint8_t> Write() const;

private:
    std::vector<std::pair<std::string, std::vector<uint8_t>>> files_;
};

}  // namespace engine

#pragma once
#include <stdexcept>

#include "engine/data/Bytes.h"

// Thrown if a manifest is damaged or can't be trusted; the text gives the reason.
class WrongManifest : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The list of all downloadable content, as the content builder writes it and the game reads it.
class AppManifestData {
public:
    struct File {
        std::string name;
        uint16_t dirId = 0;  // index of the file's folder in `dirs`
        BOUND_RECORD(File)
    };
    struct Info : File {
        uint64_t checksum = 0;  // GetFnv64 of the whole file
        uint32_t size = 0;
        // Content version in which the file last changed; that version's folder on the content service holds the file.
        uint32_t version = 0;
        bool localStreaming = false;  // whether the app was delivered with a copy of the file
        BOUND_RECORD(Info)
    };
    struct Asset : Info {
        std::vector<uint32_t> dependencies;  // other bundles that this bundle needs, by their indices in `assets`
        bool isProtect = false;              // whether the beginning of the file is masked; see MaskBundle
        BOUND_RECORD(Asset)
    };

    uint32_t version = 0;
    std::vector<std::string> dirs;
    std::vector<Info> binarys;  // files that aren't bundles
    std::vector<Asset> assets;  // files that are bundles
    BOUND_RECORD(AppManifestData)

    // Returns the key of a file, made from its folder and name: "ui/shop.prefab". Keys must be in lower case, because
    // the game requests files by such keys only.
    std::string KeyOf(const File& file) const;
    void SetKey(File& file, std::string_view key);  // sets the file's folder and name

    Bytes Write() const;
    // Reads and checks a manifest. Throws WrongManifest also if a key would lead out of the content's folder or comes
    // twice, or if a bundle needs itself or a missing one.
    static AppManifestData Read(std::span<const uint8_t> file);
    static constexpr size_t kLargest = 64 << 20;  // maximum size of a manifest in bytes, packed or not

private:
    void CheckKeys() const;
    void CheckDependencies() const;
};

#pragma once
#include "engine/content/Assets.h"

class AppAssetBundle;
class AppAssetManager;

// Lets the engine find downloaded files wherever it reads a file by its name: scenes, sprites, figures, materials and
// parts of templates.
class DownloadedFiles : public AssetSource {
public:
    explicit DownloadedFiles(AppAssetManager& content);

    bool HasFile(std::string_view name) override { return Find(name) != nullptr; }
    std::optional<Bytes> ReadFile(std::string_view name) override;
    std::vector<std::string> ListFiles(const std::string& folder) override;

private:
    // Returns the file's downloaded bundle; nothing while only built-in content may be used.
    Ref<AppAssetBundle> Find(std::string_view name) const;

    AppAssetManager& content_;
};

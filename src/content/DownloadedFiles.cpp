/*
 * Answers the engine's file requests from downloaded bundles. The constructor registers the object
 * as the source of the current Assets; each request then goes through Find, which turns the name
 * into a content key.
 */
#include "content/DownloadedFiles.h"

#include "content/AppAssetManager.h"
#include "content/ContentFile.h"
#include "engine/content/Bundle.h"

DownloadedFiles::DownloadedFiles(AppAssetManager& content) : content_(content) { Assets::Current().SetSource(this); }

Ref<AppAssetBundle> DownloadedFiles::Find(std::string_view name) const {
    const auto bundle = content_.IsLocalOnly ? nullptr : content_.getAssetBundle(ContentKeyOf(name));
    // A bundle that is known but not downloaded counts as missing.
    return bundle && bundle->IsDownloaded() ? bundle : nullptr;
}

std::optional<Bytes> DownloadedFiles::ReadFile(std::string_view name) {
    const auto bundle = Find(name);
    std::optional<Bytes> content;
    // Takes only the first file of the bundle. `content` is assigned after unpacking, so it has no
    // value if unpacking throws.
    if (bundle) Guarded("a downloaded file", [&] { content = Bundle::Unpack(bundle->ReadFile()).at(0).content; });
    return content;
}

std::vector<std::string> DownloadedFiles::ListFiles(const std::string& folder) {
    std::vector<std::string> names;
    if (content_.IsLocalOnly) return names;
    for (const auto& [key, asset] : content_.Assets())
        if (key.starts_with(ToLower(folder) + "/")) names.push_back(key);
    return names;
}

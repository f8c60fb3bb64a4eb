#include "content/VideoClip.h"

#include "engine/content/Assets.h"
#include "engine/device/Files.h"

static const bool clipsAreKnown = Assets::Teach<VideoClip>({
    .word = "video",
    .suffixes = {".mp4"},
    .read = [](const AssetFile& file) -> Ref<Asset> {
        if (!file.path.empty()) return MakeRef<VideoClip>(file.path);
        // The video came in a bundle. It is stored in the cache folder, because video players read from the disk.
        const auto path = Files::Inside(Files::CacheFolder(), file.name);
        if (!path) throw FileError(file.name + " is no name for a file");
        Files::Write(*path, file.bytes);
        return MakeRef<VideoClip>(*path);
    },
});

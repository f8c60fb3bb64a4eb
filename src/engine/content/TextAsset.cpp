/*
 * Registers, during static initialisation, a reader that copies the content of files with these
 * suffixes unchanged into a TextAsset.
 */
#include "engine/content/TextAsset.h"

#include "engine/content/Assets.h"

namespace engine {

static const bool textsAreKnown = Assets::Teach<TextAsset>({
    .word = "text",
    .suffixes = {".txt", ".json", ".tsv", ".csv", ".bytes"},
    .read = [](const AssetFile& file) -> Ref<Asset> { return MakeRef<TextAsset>(std::string(file.Text())); },
});

}  // namespace engine

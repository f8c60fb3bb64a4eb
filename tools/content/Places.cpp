#include "Places.h"

#include "BuildRecord.h"
#include "FilmScenes.h"
#include "engine/device/Files.h"
#include "engine/render/Texture.h"

namespace {

constexpr int kDrawnWidth = 1920, kDrawnHeight = 1080;
// The pictures are smaller than the screen by this factor. This smooths their edges, and on the screen they look a
// little soft, so that the window before them stands out.
constexpr int kShrink = 2;
constexpr float kAfter = 0.5f;  // seconds after which the picture is taken, so that fires burn
constexpr std::string_view kPrefix = "Place";

Bytes DrawPlace(const FilmLook& place) {
    const std::vector<uint8_t> drawn = FilmScenes(place, kDrawnWidth, kDrawnHeight).PictureAt(kAfter);
    Texture picture(kDrawnWidth / kShrink, kDrawnHeight / kShrink);
    for (int i = 0; i < static_cast<int>(picture.Edit().size()); ++i) {
        const int channel = i % 4, x = i / 4 % picture.Width(), y = i / 4 / picture.Width();
        int sum = 0;
        for (int part = 0; part < kShrink * kShrink; ++part)
            sum += drawn[((y * kShrink + part / kShrink) * kDrawnWidth + x * kShrink + part % kShrink) * 4 + channel];
        picture.Edit()[i] = static_cast<uint8_t>(sum / (kShrink * kShrink));
    }
    return picture.EncodeJpeg();
}

}  // namespace

void WritePlaces(const std::string& assets, const std::string& package) {
    BuildRecord record(package + "/Places");
    for (const std::string& file : Files::List(assets + "/scenes")) {
        if (!file.starts_with(kPrefix)) continue;
        const std::string scene = file.substr(0, file.rfind('.'));
        const FilmLook place{.scenes = {{.of = scene}}};
        record.Make(scene.substr(kPrefix.size()) + ".jpg", SourcesOfScenes(place, assets),
                    [&] { return DrawPlace(place); });
    }
    record.Finish();
}

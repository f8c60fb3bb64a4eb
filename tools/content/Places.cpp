#include "Places.h"

#include "BuildRecord.h"
#include "FilmScenes.h"
#include "engine/device/Files.h"
#include "engine/render/Texture.h"

namespace {

// A kind of picture. The names of its scenes begin with `prefix`, those of its pictures with `pictures`.
struct PlaceKind {
    std::string_view prefix, pictures;
    int width, height;                           // size at which the scene is drawn
    int shrink;                                  // the picture is smaller by this factor, which smooths its edges
    float shade;                                 // how much darker the picture is at its left edge, from 0 to 1
    int blur = 0;                                // how many drawn pixels around each pixel are mixed into it
    float shadeFrom = 0.36f, shadeUntil = 0.8f;  // shares of the width between which the shade ends
    float lowShade = shade;                      // the shade at the lower edge
};
constexpr PlaceKind kKinds[] = {
    // On cards.
    {.prefix = "Place", .pictures = "", .width = 1920, .height = 1080, .shrink = 2, .shade = 0},
    // Fills the screen while a scene is loading.
    {.prefix = "Poster", .pictures = "Poster", .width = 3200, .height = 1800, .shrink = 2, .shade = 0},
    // Behind great moments, out of focus.
    {.prefix = "Moment", .pictures = "Moment", .width = 1920, .height = 1080, .shrink = 3, .shade = 0, .blur = 5},
    // The lands of events: behind the celebrations of seasons, and in the lower part of windows.
    {.prefix = "Event", .pictures = "Land", .width = 1920, .height = 1080, .shrink = 2, .shade = 0},
    // Behind the pages of events: their texts begin at the left, and the event's figure stands at the right.
    {.prefix = "Event",
     .pictures = "Page",
     .width = 2560,
     .height = 1344,
     .shrink = 2,
     .shade = 0.73f,
     .shadeFrom = 0.68f,
     .shadeUntil = 0.85f,
     .lowShade = 0.15f},
    // Behind the heads of windows, whose texts begin at the left.
    {.prefix = "Event", .pictures = "Event", .width = 2720, .height = 680, .shrink = 2, .shade = 0.72f},
};
constexpr float kAfter = 0.5f;  // seconds after which the picture is taken, so that fires burn

Bytes DrawPlace(const FilmLook& place, const PlaceKind& kind) {
    const std::vector<uint8_t> drawn = FilmScenes(place, kind.width, kind.height).PictureAt(kAfter);
    Texture picture(kind.width / kind.shrink, kind.height / kind.shrink);
    for (int i = 0; i < static_cast<int>(picture.Edit().size()); ++i) {
        const int channel = i % 4, x = i / 4 % picture.Width(), y = i / 4 / picture.Width();
        const int top = std::max(y * kind.shrink - kind.blur, 0), left = std::max(x * kind.shrink - kind.blur, 0);
        const int bottom = std::min((y + 1) * kind.shrink + kind.blur, kind.height);
        const int right = std::min((x + 1) * kind.shrink + kind.blur, kind.width);
        int sum = 0;
        for (int row = top; row < bottom; ++row)
            for (int column = left; column < right; ++column) sum += drawn[(row * kind.width + column) * 4 + channel];
        const float across = static_cast<float>(x) / static_cast<float>(picture.Width());
        const float down = static_cast<float>(y) / static_cast<float>(picture.Height());
        const float shade = glm::mix(kind.shade, kind.lowShade, glm::smoothstep(0.32f, 0.72f, down));
        const float light = 1 - shade * (1 - glm::smoothstep(kind.shadeFrom, kind.shadeUntil, across));
        picture.Edit()[i] = static_cast<uint8_t>(static_cast<float>(sum / ((bottom - top) * (right - left))) * light);
    }
    return picture.EncodeJpeg();
}

}  // namespace

void WritePlaces(const std::string& assets, const std::string& package) {
    BuildRecord record(package + "/Places");
    for (const std::string& file : Files::List(assets + "/scenes")) {
        for (const PlaceKind& kind : kKinds) {
            if (!file.starts_with(kind.prefix)) continue;
            const std::string scene = file.substr(0, file.rfind('.'));
            const FilmLook place{.scenes = {{.of = scene}}};
            std::string look = kind.blur > 0 ? fmt::format("blur {}", kind.blur) : "";
            if (kind.lowShade != kind.shade) look += fmt::format("low shade {}", kind.lowShade);
            record.Make(fmt::format("{}{}.jpg", kind.pictures, scene.substr(kind.prefix.size())),
                        SourcesOfScenes(place, assets) + look, [&] { return DrawPlace(place, kind); });
        }
    }
    record.Finish();
}

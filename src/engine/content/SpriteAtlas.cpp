/*
 * Paints sprites when they are first asked for, onto large shared sheets, and returns the area
 * each one occupies. An atlas looks among its drawn sprites, then among the described looks, and
 * `Draw` gives a new one the next free place in a row. Portraits get their place at once but are
 * painted some frames later, through a queue. The catalog chooses the atlas from the folder part
 * of a name, and reads all atlases again when the assets are forgotten.
 */
#include "engine/content/SpriteAtlas.h"

#include <deque>

#include "engine/content/Assets.h"
#include "engine/content/ModelPicture.h"
#include "engine/content/XmlFile.h"
#include "engine/render/Window.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

constexpr int kSheetSize = 1024;
constexpr int kSpriteGap = 2;  // pixels between sprites, so that the edge of one doesn't show its neighbour's colours

const SpriteLook kUnknown{.glyph = "help", .frame = SpriteLook::Frame::Panel};

// Without a slash, `find_last_of` returns npos and adding 1 wraps to 0: the file is then the whole
// name and the folder is empty. "ui/items/sword" splits into "sword" and "ui/items/".
std::string_view FileOf(std::string_view name) { return name.substr(name.find_last_of('/') + 1); }
std::string_view FolderOf(std::string_view name) { return name.substr(0, name.find_last_of('/') + 1); }

// Returns a hue from 0 to 360 that depends only on the name.
float HueOf(std::string_view name) {
    uint32_t hash = 2166136261u;
    // The unsigned char gives letters beyond ASCII the same hash whether or not char is signed.
    // Overflow wraps, as it does for all unsigned arithmetic.
    for (const unsigned char c : name) hash = (hash ^ c) * 16777619u;
    // Mixes the bits again. Otherwise names that differ only in their last letter would get similar hues.
    hash = (hash ^ hash >> 15) * 2246822519u;
    return static_cast<float>((hash ^ hash >> 13) % 360);
}

// Converts hue, saturation and value to RGB. Each channel starts at `value` and loses up to `value
// * saturation`, depending on its distance from the hue. For hue 0 with both others at 1, the
// places are 5, 3 and 1, which gives 1, 0 and 0: red.
Color OfHue(float hue, float saturation, float value) {
    const auto channel = [&](float shift) {
        const float place = std::fmod(shift + hue / 60, 6.0f);
        return value - value * saturation * std::clamp(std::min(place, 4 - place), 0.0f, 1.0f);
    };
    return {channel(5), channel(3), channel(1), 1};
}

// Draws the model of a portrait, turned a little aside: its head and shoulders, or the share that `portraitPart` gives.
std::optional<GlyphPicture> DrawPortrait(const SpriteLook& look, SpriteAtlas::Arrange arrange, int variant) {
    const auto model = Assets::Current().Find<Template>(look.portrait);
    if (!model) return std::nullopt;
    constexpr int kFineness = 2;  // the portrait is drawn larger by this factor; scaling it down then smooths its edges
    const int pixels = look.height * kFineness;
    // Counts only if `portraitPart` is above 0: 0.5 shows that share, while 1 or more shows 1 /
    // `glyphSize`. At 0 or below, the view is framed by the "head" instead.
    const float shown = look.portraitPart < 1 ? look.portraitPart : 1 / look.glyphSize;
    ModelView view = look.portraitPart > 0
                         ? ModelView{.angles = {10, look.portraitTurn, 0}, .shown = shown, .pixels = pixels}
                         : ModelView{.angles = {4, look.portraitTurn, 0}, .face = "head", .pixels = pixels};
    view.arrange = arrange;
    view.look = variant;
    view.mood = look.portraitMood;
    if (!look.portraitHolds.empty()) view.held = Assets::Current().Get<Template>(look.portraitHolds);
    if (!look.portraitPaint.empty()) view.paint = Assets::Current().Get<Material>(look.portraitPaint);
    const auto picture = DrawModel(*model, view);
    GlyphPicture portrait{.width = pixels, .height = pixels, .isColored = true};
    const auto drawn = picture->texture->Pixels();
    portrait.pixels.assign(drawn.begin(), drawn.end());
    return portrait;
}

// A sprite that has its place on a sheet, and is to be painted there.
struct PlacedSprite {
    SpriteLook look;
    Ref<Texture> sheet;
    int left, top;
    SpriteAtlas::Arrange arrange;
    int variant;

    void Paint(const GlyphPicture* portrait) const {
        const std::vector<uint8_t> picture = DrawSprite(look, portrait);
        const std::span<uint8_t> pixels = sheet->Edit();
        // Both buffers hold four bytes per pixel, but their rows differ in length, so each row is
        // copied by itself. A sprite at left 66, top 10 starts at byte (10 * 1024 + 66) * 4 =
        // 41224.
        for (int row = 0; row < look.height; ++row)
            std::copy_n(&picture[row * look.width * 4], look.width * 4, &pixels[((top + row) * kSheetSize + left) * 4]);
        sheet->Apply(left, top, look.width, look.height);
    }
};

// Sprites with a portrait that are still empty. Drawing a model takes some milliseconds, so each frame draws only a
// few: otherwise a window with many new portraits would hesitate as it opens.
struct WaitingPortraits : Module {
    static constexpr int kEachFrame = 2;
    // Each entry holds a reference to its sheet, which therefore lives until the portrait is
    // painted, even if the atlas has gone on to another sheet.
    std::deque<PlacedSprite> sprites;

    void OnPhase(Phase phase) override {
        if (phase != Phase::Motion) return;
        for (int count = 0; count < kEachFrame && !sprites.empty(); ++count) {
            // Removed only after painting, since this refers to the entry within the queue. A
            // deque keeps such a reference valid when more entries are added at the back.
            const PlacedSprite& next = sprites.front();
            const auto portrait = DrawPortrait(next.look, next.arrange, next.variant);
            next.Paint(portrait ? &*portrait : nullptr);
            sprites.pop_front();
        }
    }
};

}  // namespace

SpriteAtlas::SpriteAtlas(const XmlFile& file) : described_(SpriteFile::Read(file)) {}

Ref<Sprite> SpriteAtlas::Find(std::string_view name) {
    if (const auto known = drawn_.find(name); known != drawn_.end()) return known->second;
    const auto look = described_.looks.find(name);
    return look == described_.looks.end() ? nullptr : Draw(look->second, look->first);
}

Ref<Sprite> SpriteAtlas::StandIn(std::string_view name) {
    if (const auto known = drawn_.find(name); known != drawn_.end()) return known->second;
    // The shape comes from the file's own look for other names, if it has one. Only the three
    // colours are replaced, so unknown sprites can be told apart.
    SpriteLook look = described_.other.value_or(kUnknown);
    const float hue = HueOf(name);
    look.top = OfHue(hue, 0.45f, 0.42f);
    look.bottom = OfHue(hue, 0.5f, 0.2f);
    look.line = OfHue(hue, 0.4f, 0.65f);
    return Draw(look, std::string(name));
}

Ref<Sprite> SpriteAtlas::FindOrOther(std::string_view name) {
    auto sprite = Find(name);
    return sprite || !described_.other ? sprite : StandIn(name);
}

Ref<Sprite> SpriteAtlas::FindVariant(std::string_view name, Arrange arrange, int variant) {
    // Variant 2 of "guard" is kept as "guard 2". `arrange` isn't part of this key, so the first
    // call for a name and variant decides the picture.
    const std::string own = fmt::format("{} {}", name, variant);
    if (const auto known = drawn_.find(own); known != drawn_.end()) return known->second;
    const auto look = described_.looks.find(name);
    return look == described_.looks.end() ? FindOrOther(name) : Draw(look->second, own, arrange, variant);
}

// Expects a look that is no larger than a sheet in either direction.
Ref<Sprite> SpriteAtlas::Draw(const SpriteLook& look, const std::string& name, Arrange arrange, int variant) {
    const int width = look.width, height = look.height;
    // Sprites 200 wide start at 0, 202, 404, 606 and 808; the next would start at 1010 and end
    // beyond 1024, so it opens a new row. This comes before the check of the height, because the
    // new row may not fit on the sheet.
    if (left_ + width > kSheetSize) {
        left_ = 0;
        top_ += rowHeight_ + kSpriteGap;
        rowHeight_ = 0;
    }
    // Earlier sprites keep the full sheet alive through their `texture`.
    if (!sheet_ || top_ + height > kSheetSize) {
        sheet_ = MakeRef<Texture>(kSheetSize, kSheetSize);
        left_ = top_ = rowHeight_ = 0;
    }
    // Holds a copy of the look, so a waiting portrait doesn't depend on the atlas that described
    // it.
    const PlacedSprite placed{look, sheet_, left_, top_, arrange, variant};
    // Without an open window the sprite is painted now, with no portrait. Otherwise its place is
    // filled later, and the sprite returned below already refers to it.
    if (look.portrait.empty() || !Window::Current().IsOpen())
        placed.Paint(nullptr);
    else
        Engine::Get<WaitingPortraits>().sprites.push_back(placed);

    auto sprite = MakeRef<Sprite>();
    sprite->SetName(name);
    sprite->texture = sheet_;
    // The area counts its height from the opposite edge to the rows: a sprite 64 high at top 0
    // gets y = 960.
    sprite->area = {static_cast<float>(left_), static_cast<float>(kSheetSize - top_ - height),
                    static_cast<float>(width), static_cast<float>(height)};
    sprite->border = look.border;
    left_ += width + kSpriteGap;
    rowHeight_ = std::max(rowHeight_, height);
    return drawn_[name] = sprite;
}

SpriteCatalog::SpriteCatalog() : unknown_(MakeRef<SpriteAtlas>(XmlFile("", "<sprites/>"))) {
    ReadAtlases();
    Assets::Current().onForgetAll.Add(this, &SpriteCatalog::ReadAtlases);
}

void SpriteCatalog::ReadAtlases() {
    atlases_.clear();
    for (const std::string& name : Assets::Current().List("sprites")) {
        const auto content = Assets::Current().Open(name);
        const XmlFile file(name, content->Text());
        // "sprites/items.xml" becomes "items". The string is made within this statement because
        // `FileOf` returns a view into a temporary. Of two files with the same short name, the
        // later one replaces the earlier.
        const std::string atlas(FileOf(name.substr(0, name.find_last_of('.'))));
        (atlases_[atlas] = MakeRef<SpriteAtlas>(file))->SetName(atlas);
    }
}

Ref<SpriteAtlas> SpriteCatalog::FindAtlas(std::string_view name) const {
    const auto found =
        name.ends_with('/')
            ? std::ranges::find_if(atlases_, [&](const auto& atlas) { return atlas.second->Folder() == name; })
            : atlases_.find(FileOf(name));
    return found == atlases_.end() ? nullptr : found->second;
}

Ref<Sprite> SpriteCatalog::Find(std::string_view name) const {
    const std::string_view folder = FolderOf(name), file = FileOf(name);
    // Dropping the slash makes `FindAtlas` compare names rather than folders: "ui/items/sword"
    // first tries the atlas "items", and then the atlases whose folder is "ui/items/". A name
    // without a folder is looked up in every atlas until one has it.
    if (!folder.empty())
        if (const auto atlas = FindAtlas(folder.substr(0, folder.size() - 1)))
            if (const auto sprite = atlas->Find(file)) return sprite;
    for (const auto& [atlasName, atlas] : atlases_)
        if (folder.empty() || atlas->Folder() == folder)
            if (const auto sprite = atlas->Find(file)) return sprite;
    return nullptr;
}

Ref<Sprite> SpriteCatalog::StandIn(std::string_view name) const {
    const std::string_view folder = FolderOf(name);
    for (const auto& [atlasName, atlas] : atlases_)
        if (!folder.empty() && (atlas->Folder() == folder || atlasName == FileOf(folder.substr(0, folder.size() - 1))))
            return atlas->StandIn(FileOf(name));
    // Here the whole name sets the hue, whereas a matching atlas gets only the file part.
    return unknown_->StandIn(name);
}

}  // namespace engine

#include "engine/text/InstalledFonts.h"

#include <fontconfig/fontconfig.h>
#include <unicode/uchar.h>

namespace engine {

namespace {

// The game's default font: calm and technical, with digits of equal width for counters.
constexpr std::string_view kUsualFamily = "Play";

constexpr std::string_view kUsualSharedFamily = "WenQuanYi Micro Hei";  // usual family for Chinese, Japanese and Korean

// Families that are searched first for characters that a font lacks. The other families whose names begin with "Noto
// Sans" follow, then all remaining ones, each group in alphabetical order.
constexpr std::string_view kOtherFamilies[] = {
    "Noto Sans",      "Noto Sans Arabic", "Noto Sans Symbols", "Noto Sans Symbols2",
    "Noto Sans Math", "Noto Color Emoji", kUsualSharedFamily,
};
constexpr std::string_view kEmojiFamily = "Noto Color Emoji";
// Maximum number of characters whose font is remembered, because hostile texts may contain any characters.
constexpr size_t kMaxRemembered = 20000;

// Returns whether a character is shown as an emoji by default.
bool IsEmoji(char32_t character) {
    constexpr char32_t kFirstEmoji = 0x231A;
    return character >= kFirstEmoji && u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_EMOJI_PRESENTATION);
}

std::string TextOf(const FcPattern* pattern, const char* property) {
    FcChar8* text = nullptr;
    FcPatternGetString(pattern, property, 0, &text);
    return text ? reinterpret_cast<const char*>(text) : "";
}

int NumberOf(const FcPattern* pattern, const char* property, int otherwise) {
    FcPatternGetInteger(pattern, property, 0, &otherwise);
    return otherwise;
}

// Returns the position of a family in the search for a character; lower ones are searched first. Families whose names
// begin with "Noto Sans" come before unknown ones, which may be decorative.
size_t RankOf(std::string_view family) {
    const size_t rank = std::find(std::begin(kOtherFamilies), std::end(kOtherFamilies), family) - kOtherFamilies;
    return rank < std::size(kOtherFamilies) || family.starts_with("Noto Sans") ? rank : rank + 1;
}

// Chinese, Japanese and Korean share characters, but write some of them differently. If the player's language is one of
// the three, returns file and index of the font that the system prefers for it; otherwise nothing. Skips the usual
// font, which the system lists first in all three languages although its forms are Chinese.
std::pair<std::string, int> FontOfSharedCharacters() {
    constexpr char32_t kShared = 0x76F4;
    std::pair<std::string, int> place;
    FcPattern* pattern = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "sans-serif", nullptr);
    FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);  // adds the player's language
    const std::string language = TextOf(pattern, FC_LANG);
    if (language.starts_with("ja") || language.starts_with("ko") || language.starts_with("zh")) {
        FcResult result = FcResultNoMatch;
        FcFontSet* fonts = FcFontSort(nullptr, pattern, FcFalse, nullptr, &result);
        for (int i = 0; fonts && i < fonts->nfont && place.first.empty(); ++i) {
            const FcPattern* font = fonts->fonts[i];
            FcCharSet* characters = nullptr;
            FcPatternGetCharSet(font, FC_CHARSET, 0, &characters);
            if (characters && FcCharSetHasChar(characters, kShared) && TextOf(font, FC_FAMILY) != kUsualSharedFamily)
                place = {TextOf(font, FC_FILE), NumberOf(font, FC_INDEX, 0)};
        }
        if (fonts) FcFontSetDestroy(fonts);
    }
    FcPatternDestroy(pattern);
    return place;
}

}  // namespace

InstalledFonts& InstalledFonts::Get() {
    static InstalledFonts fonts;
    return fonts;
}

InstalledFonts::InstalledFonts() {
    FcPattern* all = FcPatternCreate();
    FcObjectSet* properties =
        FcObjectSetBuild(FC_FAMILY, FC_FILE, FC_INDEX, FC_WEIGHT, FC_SLANT, FC_WIDTH, FC_CHARSET, FC_VARIABLE, nullptr);
    found_ = FcFontList(nullptr, all, properties);
    FcObjectSetDestroy(properties);
    FcPatternDestroy(all);
    for (int i = 0; found_ && i < found_->nfont; ++i) Add(found_->fonts[i]);

    const auto shared = FontOfSharedCharacters();
    const auto order = [&](const Family& family) {
        const bool isShared = std::ranges::any_of(family.faces, [&](const std::unique_ptr<Face>& face) {
            return face->place.path == shared.first && face->place.index == shared.second;
        });
        return std::tuple(RankOf(isShared ? kUsualSharedFamily : family.name), !isShared,
                          std::string_view(family.name));
    };
    std::sort(families_.begin(), families_.end(),
              [&](const Family& a, const Family& b) { return order(a) < order(b); });
    if (!Find(kUsualFamily)) LogError("the font {} is not installed: texts look different", kUsualFamily);
}

InstalledFonts::~InstalledFonts() {
    if (found_) FcFontSetDestroy(found_);
}

void InstalledFonts::Add(const FcPattern* pattern) {
    FcBool isVariable = FcFalse;
    FcPatternGetBool(pattern, FC_VARIABLE, 0, &isVariable);
    if (isVariable || NumberOf(pattern, FC_WIDTH, FC_WIDTH_NORMAL) < FC_WIDTH_NORMAL) return;

    const std::string name = TextOf(pattern, FC_FAMILY);
    auto family = std::find_if(families_.begin(), families_.end(), [&](const Family& f) { return f.name == name; });
    if (family == families_.end()) family = families_.insert(family, Family{name, {}});
    auto face = std::make_unique<Face>();
    face->weight = NumberOf(pattern, FC_WEIGHT, FC_WEIGHT_REGULAR);
    face->place = {TextOf(pattern, FC_FILE), NumberOf(pattern, FC_INDEX, 0), face->weight >= FC_WEIGHT_DEMIBOLD,
                   NumberOf(pattern, FC_SLANT, FC_SLANT_ROMAN) != FC_SLANT_ROMAN};
    FcPatternGetCharSet(pattern, FC_CHARSET, 0, &face->characters);
    family->faces.push_back(std::move(face));
}

const InstalledFonts::Family* InstalledFonts::Find(std::string_view name) const {
    const auto found =
        std::find_if(families_.begin(), families_.end(), [&](const Family& f) { return f.name == name; });
    return found == families_.end() ? nullptr : &*found;
}

// Returns the face whose look is nearest to the style.
InstalledFonts::Face& InstalledFonts::Best(const Family& family, FontStyle style) {
    const auto difference = [style](const std::unique_ptr<Face>& face) {
        const int weight = std::abs(face->weight - (IsBold(style) ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR));
        // Some fonts are installed in two formats. Comparing the paths makes the choice the same on every machine.
        return std::tuple(face->place.isSlanted != IsItalic(style), weight, std::string_view(face->place.path));
    };
    return **std::min_element(family.faces.begin(), family.faces.end(),
                              [&](const auto& a, const auto& b) { return difference(a) < difference(b); });
}

const FontFile& InstalledFonts::Open(Face& face) {
    if (!face.file) face.file = std::make_unique<FontFile>(face.place);
    return *face.file;
}

InstalledFonts::Files InstalledFonts::FilesOf(std::string_view name) const {
    const Family* family = Find(name.empty() ? kUsualFamily : name);
    if (!family) {
        if (!name.empty()) LogWarning("the font {} is not installed", name);
        family = Find(kUsualFamily);
    }
    Files files;
    for (size_t i = 0; i < files.size(); ++i) {
        const auto style = static_cast<FontStyle>(i);
        files[i] = family ? &Open(Best(*family, style)) : &Search('a', style);
    }
    return files;
}

const FontFile* InstalledFonts::FileWith(const Family& family, char32_t character, FontStyle style) {
    Face& face = Best(family, style);
    return face.characters && FcCharSetHasChar(face.characters, character) ? &Open(face) : nullptr;
}

const FontFile& InstalledFonts::FileWith(char32_t character, FontStyle style) {
    if (IsEmoji(character)) return EmojiFileWith(character, style);
    const uint32_t key = static_cast<uint32_t>(character) << 2 | static_cast<uint32_t>(style);
    if (const auto known = filesWith_.find(key); known != filesWith_.end()) return *known->second;
    if (filesWith_.size() >= kMaxRemembered) filesWith_.clear();
    return *(filesWith_[key] = &Search(character, style));
}

const FontFile& InstalledFonts::EmojiFileWith(char32_t character, FontStyle style) {
    const Family* family = Find(kEmojiFamily);
    const FontFile* emoji = family ? FileWith(*family, character, style) : nullptr;
    return emoji ? *emoji : Search(character, style);
}

const FontFile& InstalledFonts::Search(char32_t character, FontStyle style) const {
    for (const Family& family : families_)
        if (const FontFile* file = FileWith(family, character, style)) return *file;
    if (!families_.empty()) return Open(Best(families_[0], style));
    // Without any installed font, texts have a size, but are invisible.
    static const FontFile none({"(there is none)"});
    return none;
}

}  // namespace engine

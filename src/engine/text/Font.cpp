#include "engine/text/Font.h"

#include <unicode/utf16.h>

#include "engine/text/ShapedText.h"
#include "engine/text/Unicode.h"

namespace engine {

const Font& Font::Find(std::string_view family) {
    static std::map<std::string, Font, std::less<>> fonts;
    const auto known = fonts.find(family);
    if (known != fonts.end()) return known->second;
    return fonts.emplace(family, Font(InstalledFonts::Get().FilesOf(family))).first->second;
}

const FontFile& Font::FileFor(char32_t character, FontStyle style) const {
    const FontFile& own = *files_[static_cast<size_t>(style)];
    return own.Has(character) ? own : InstalledFonts::Get().FileWith(character, style);
}

int Font::Advance(char16_t character, int size, FontStyle style) const {
    if (U16_IS_TRAIL(character)) return 0;
    if (U16_IS_LEAD(character)) return size;  // counts as wide as high, because it is most likely the start of an emoji
    const uint32_t key = static_cast<uint32_t>(character) << 2 | static_cast<uint32_t>(style);
    auto known = advances_.find(key);
    if (known == advances_.end()) {
        TextSettings settings;
        settings.fontStyle = style;
        ShapedText text;
        text.Set(std::u16string(1, character), *this, settings);
        known = advances_.emplace(key, text.Width() / static_cast<float>(settings.fontSize)).first;
    }
    return static_cast<int>(std::lround(known->second * static_cast<float>(size)));
}

GlyphPicture Font::Draw(std::string_view character, float pixels) const {
    ShapedText text;
    text.Set(ToUtf16(character), *this, {});
    if (text.Clusters().empty() || !text.Clusters()[0].font) return {};
    const ShapedText::Cluster& first = text.Clusters()[0];
    return first.font->Draw(text.GlyphsOf(first), {pixels * first.font->Scale()});
}

GlyphPicture Font::DrawNamed(std::string_view icon, float pixels) const {
    const auto glyph = files_[0]->GlyphNamed(icon);
    if (!glyph) return {};
    const PlacedGlyph placed{*glyph};
    return files_[0]->Draw({&placed, 1}, {pixels});
}

}  // namespace engine

#pragma once
#include <string_view>
#include <unordered_map>

#include "engine/text/InstalledFonts.h"

namespace engine {

// A family of installed fonts. Characters that it lacks come from others: Arabic, symbols, emoji and whatever
// else is installed.
class Font {
public:
    // Without a name, or for one that is not installed, the game's usual family.
    static const Font& Find(std::string_view family = {});

    // Of a line, above and below the base line, in font sizes. They are the same for all characters, so that a
    // word in another script does not move the lines.
    float Ascent() const { return files_[0]->Ascent(); }
    float Descent() const { return files_[0]->Descent(); }
    float LineHeight() const { return Ascent() + Descent(); }

    // How far a character moves the pen, in whole units; a surrogate pair counts with its first half.
    int Advance(char16_t character, int size, FontStyle style) const;

    // The picture of a character or emoji, for icons.
    GlyphPicture Draw(std::string_view character, float pixels) const;
    // The same for an icon by its name in this font; an empty picture when there is none.
    bool HasNamed(std::string_view icon) const { return files_[0]->GlyphNamed(icon).has_value(); }
    GlyphPicture DrawNamed(std::string_view icon, float pixels) const;

    // The file that has this character, or one that draws a box in its place.
    const FontFile& FileFor(char32_t character, FontStyle style) const;

private:
    explicit Font(InstalledFonts::Files files) : files_(files) {}

    InstalledFonts::Files files_;
    mutable std::unordered_map<uint32_t, float> advances_;  // in font sizes
};

}  // namespace engine

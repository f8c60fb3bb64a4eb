#pragma once
#include "engine/text/InstalledFonts.h"

namespace engine {

// A family of installed fonts. Characters that it lacks are taken from other fonts: Arabic, symbols, emoji and whatever
// else is installed.
class Font {
public:
    // Returns the family with this name. Without a name, or if the family isn't installed, returns the game's default
    // font.
    static const Font& Find(std::string_view family = {});

    // Height of a line above and below the base line, in font sizes. It is the same for all characters, so that a word
    // in another script doesn't move the lines.
    float Ascent() const { return files_[0]->Ascent(); }
    float Descent() const { return files_[0]->Descent(); }
    float LineHeight() const { return Ascent() + Descent(); }

    // Returns the width of a character in the unit of `size`, rounded. For a surrogate pair, the first half returns
    // `size` and the second half 0.
    int Advance(char16_t character, int size, FontStyle style) const;

    // Returns the picture of a character or emoji, for icons.
    GlyphPicture Draw(std::string_view character, float pixels) const;
    // The next two functions find an icon by its name in this font. If there is none, `DrawNamed` returns an empty
    // picture.
    bool HasNamed(std::string_view icon) const { return files_[0]->GlyphNamed(icon).has_value(); }
    GlyphPicture DrawNamed(std::string_view icon, float pixels) const;

    // Returns the file that has this character, or one that draws a box in its place.
    const FontFile& FileFor(char32_t character, FontStyle style) const;

private:
    explicit Font(InstalledFonts::Files files) : files_(files) {}

    InstalledFonts::Files files_;
    mutable std::unordered_map<uint32_t, float> advances_;  // widths of characters in font sizes
};

}  // namespace engine

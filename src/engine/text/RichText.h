#pragma once
#include "engine/text/TextLayout.h"

namespace engine {

// Size, style and colour of a part of a text, as its tags set them.
struct CharacterStyle {
    int fontSize = 0;
    FontStyle fontStyle = FontStyle::Normal;
    std::optional<Color> color;  // empty means the colour of the whole text
};

// A stretch of a text between two tags.
struct StyledPart {
    int first = 0, last = 0;  // positions in the text; `last` is the one after the part's last character
    CharacterStyle style;
};

// Cuts a text at its tags: <b>, <i>, <size=30>, <color=red>, <color="#ff0000">, <color=#ff0000c0>, each up to its
// closing tag or the end. Invalid tags stay part of the text.
std::vector<StyledPart> ReadRichText(std::u16string_view text, const CharacterStyle& usual);

}  // namespace engine

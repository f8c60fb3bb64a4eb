#include "engine/motion/TypedText.h"

namespace engine {

namespace {

constexpr std::array<std::string_view, 8> kTags = {"color", "b", "i", "size", "material", "a", "quad", "u"};

// A piece of a text: a tag, or one character.
struct Piece {
    std::string_view text;
    std::string_view tag;  // name of the tag; empty for a character
    bool closes = false;

    // Returns the number of visible UTF-16 units: 0 for a tag, but 1 for a picture, and 2 for a character that has four
    // bytes in UTF-8.
    size_t Length() const {
        if (!tag.empty()) return tag == "quad" ? 1 : 0;
        return text.size() == 4 ? 2 : 1;
    }
};

Piece FirstPiece(std::string_view text) {
    if (text[0] == '<') {
        const size_t end = text.find('>');
        const bool closes = text.size() > 1 && text[1] == '/';
        const size_t begin = closes ? 2 : 1;
        const std::string_view name = text.substr(begin, text.find_first_of(" =>/", begin) - begin);
        if (end != std::string_view::npos && std::find(kTags.begin(), kTags.end(), name) != kTags.end())
            return {text.substr(0, end + 1), name, closes};
    }
    size_t size = 1;
    while (size < text.size() && (text[size] & 0xC0) == 0x80) ++size;
    return {text.substr(0, size), {}, false};
}

}  // namespace

size_t TypedLength(std::string_view text) {
    size_t length = 0;
    while (!text.empty()) {
        const Piece piece = FirstPiece(text);
        length += piece.Length();
        text.remove_prefix(piece.text.size());
    }
    return length;
}

std::string TypedStart(std::string_view text, size_t length) {
    std::string typed;
    std::vector<std::string_view> open;
    while (!text.empty()) {
        const Piece piece = FirstPiece(text);
        if (piece.Length() > length) break;
        length -= piece.Length();
        if (piece.closes && !open.empty())
            open.pop_back();
        else if (!piece.tag.empty() && piece.tag != "quad")
            open.push_back(piece.tag);
        typed += piece.text;
        text.remove_prefix(piece.text.size());
    }
    for (auto tag = open.rbegin(); tag != open.rend(); ++tag) typed.append("</").append(*tag).append(">");
    return typed;
}

}  // namespace engine

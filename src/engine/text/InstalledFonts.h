#pragma once
#include "engine/text/FontFile.h"
#include "engine/text/TextLayout.h"

struct _FcCharSet;
struct _FcFontSet;
struct _FcPattern;

namespace engine {

inline bool IsBold(FontStyle style) { return static_cast<int>(style) & static_cast<int>(FontStyle::Bold); }
inline bool IsItalic(FontStyle style) { return static_cast<int>(style) & static_cast<int>(FontStyle::Italic); }

// The fonts that are installed on this machine, except variable and condensed ones. A file is opened when it is first
// needed.
class InstalledFonts {
public:
    static InstalledFonts& Get();

    // One file each for the normal, bold, italic, and bold and italic style.
    using Files = std::array<const FontFile*, 4>;
    // Returns the files of a family. If the family isn't installed, returns those of the game's default font.
    Files FilesOf(std::string_view family) const;

    // Returns a file of any family that has the character; if there is none, one that draws a box in its place.
    const FontFile& FileWith(char32_t character, FontStyle style);
    // Returns a file that shows the character as an emoji if possible, not as a text symbol.
    const FontFile& EmojiFileWith(char32_t character, FontStyle style);

private:
    struct Face {
        FontFile::Place place;
        int weight = 0;
        _FcCharSet* characters = nullptr;
        std::unique_ptr<FontFile> file;
    };
    struct Family {
        std::string name;
        std::vector<std::unique_ptr<Face>> faces;
    };

    InstalledFonts();
    ~InstalledFonts();
    void Add(const _FcPattern* pattern);
    const Family* Find(std::string_view name) const;
    static Face& Best(const Family& family, FontStyle style);
    static const FontFile& Open(Face& face);
    static const FontFile* FileWith(const Family& family, char32_t character, FontStyle style);
    const FontFile& Search(char32_t character, FontStyle style) const;

    _FcFontSet* found_ = nullptr;
    std::vector<Family> families_;  // in the order in which they are searched for a character
    std::unordered_map<uint32_t, const FontFile*> filesWith_;
};

}  // namespace engine

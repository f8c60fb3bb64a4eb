#include "engine/text/ShapedText.h"

#include <hb.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include "engine/text/DisplayOrder.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

// Maximum number of marks, such as accents, on one letter. More would cover other texts, and no language needs them.
constexpr int kMaxMarks = 6;
constexpr int kMaxGlyphs = 32;      // glyphs that are drawn for one cluster, at most
constexpr float kRounding = 0.05f;  // tolerance, so that a text fits into the width that it has asked for
constexpr char32_t kJoiner = 0x200D, kEmojiSelector = 0xFE0F;
constexpr char16_t kWideSpace = 0x2003;

hb_unicode_general_category_t CategoryOf(char32_t c) {
    return hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
}

bool JoinsLetter(char32_t c) {
    constexpr char32_t kFirstMark = 0x300;
    if (c < kFirstMark) return false;
    const auto category = CategoryOf(c);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK;
}

// Returns whether a character isn't shown: control characters, and those that reverse the direction of the text behind
// them. A player's name could contain these.
bool IsInvisible(char32_t c) {
    if (c < ' ' || c == 0x7F) return c != '\n' && c != '\t';
    return (c >= 0x80 && c < 0xA0) || (c >= 0x2028 && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069);
}

// Returns whether a character is drawn as a part of the previous one, such as an accent or the second half of an emoji.
bool ContinuesCharacter(char32_t c, char32_t previous) {
    return previous == kJoiner || c == kJoiner || (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F) ||
           JoinsLetter(c);
}

bool IsNeutral(hb_script_t script) { return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED; }

hb_script_t ScriptOf(char32_t c) {
    if (c < 0x80) return (c | 0x20) >= 'a' && (c | 0x20) <= 'z' ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
    return hb_unicode_script(hb_unicode_funcs_get_default(), c);
}

bool CanDoWithoutLigatures(hb_script_t script) {
    return script == HB_SCRIPT_LATIN || script == HB_SCRIPT_GREEK || script == HB_SCRIPT_CYRILLIC;
}

// Returns whether the space before `place` is inside a duration such as "2h 30min": between a number with its unit and
// another number.
bool IsInsideDuration(std::u16string_view text, size_t place) {
    if (place < 1 || place >= text.size() || text[place - 1] != ' ' || !u_isdigit(text[place])) return false;
    const size_t end = place - 1;
    size_t unit = end;
    while (unit > 0 && u_isalpha(text[unit - 1])) --unit;
    return unit > 0 && unit < end && u_isdigit(text[unit - 1]);
}

hb_feature_t FeatureOff(const char* name) {
    return {hb_tag_from_string(name, -1), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
}

}  // namespace

// Fills a ShapedText: removes the characters that aren't shown, cuts the rest into runs of one font, script, style and
// direction, and has each of them shaped. Its lists are kept to reuse their memory for the next text.
class TextShaper {
public:
    static TextShaper& Get() {
        static TextShaper shaper;
        return shaper;
    }

    void Fill(ShapedText& target, const Font& font, const TextSettings& settings) {
        target_ = &target;
        font_ = &font;
        CollectShown(/*joinsBlanks=*/settings.richText);
        levels_ = ReadingLevels(target.shown_, settings.direction);
        ShapeRuns();
    }

private:
    struct Run {
        size_t first = 0;
        const FontFile* font = nullptr;
        hb_script_t script = HB_SCRIPT_COMMON;
        uint16_t part = 0;
        int8_t level = 0;
    };

    TextShaper() : buffer_(hb_buffer_create()) {}
    ~TextShaper() { hb_buffer_destroy(buffer_); }

    // Collects the visible characters. With `joinsBlanks`, spaces at the start of a paragraph and behind another space
    // are left out, because durations and links contain additional spaces.
    void CollectShown(bool joinsBlanks) {
        places_.clear();
        partOf_.clear();
        const std::u16string& text = target_->text_;
        const std::u16string& shown = target_->shown_;
        int marks = 0;
        for (size_t part = 0; part < target_->parts_.size(); ++part) {
            const auto last = static_cast<size_t>(target_->parts_[part].last);
            for (auto i = static_cast<size_t>(target_->parts_[part].first); i < last;) {
                const size_t first = i;
                char32_t c;
                U16_NEXT(text.data(), i, last, c);
                marks = JoinsLetter(c) ? marks + 1 : 0;
                if (IsInvisible(c) || marks > kMaxMarks) continue;
                const bool isSpare = c == ' ' && (shown.empty() || shown.back() == ' ' || shown.back() == '\n');
                if (isSpare && joinsBlanks) continue;
                for (size_t unit = first; unit < i; ++unit) {
                    target_->shown_ += c == '\t' ? kWideSpace : text[unit];
                    places_.push_back(static_cast<uint16_t>(unit));
                    partOf_.push_back(static_cast<uint16_t>(part));
                }
            }
        }
    }

    void ShapeRuns() {
        const std::u16string& shown = target_->shown_;
        Run run;
        char32_t previous = 0;
        for (size_t i = 0; i < shown.size();) {
            Run next;
            next.first = i;
            next.part = partOf_[i];
            next.level = levels_.empty() ? int8_t(0) : levels_[i];
            char32_t c;
            U16_NEXT(shown.data(), i, shown.size(), c);
            if (c == '\n') {
                ShapeRun(run, next.first);
                AddLineFeed(next);
                run = {};
            } else {
                next.script = ScriptOf(c);
                next.font = StaysInFont(run, c, previous) ? run.font : &FontFor(c, i, next.part);
                if (!Join(run, next)) {
                    ShapeRun(run, next.first);
                    run = next;
                }
            }
            previous = c;
        }
        ShapeRun(run, shown.size());
    }

    static bool StaysInFont(const Run& run, char32_t c, char32_t previous) {
        if (!run.font) return false;
        if (c == ' ') return !run.font->IsColored() && run.font->Has(c);
        return ContinuesCharacter(c, previous) || CategoryOf(c) == HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR;
    }

    // Returns the font for the character `c`. If a mark such as an accent follows at `next`, prefers a font that has
    // both.
    const FontFile& FontFor(char32_t c, size_t next, uint16_t part) const {
        const FontStyle style = target_->parts_[part].style.fontStyle;
        char32_t mark = 0;
        if (next < target_->shown_.size()) U16_GET(target_->shown_.data(), 0, next, target_->shown_.size(), mark);
        if (mark == kEmojiSelector) return InstalledFonts::Get().EmojiFileWith(c, style);
        const FontFile& font = font_->FileFor(c, style);
        if (!JoinsLetter(mark) || font.Has(mark)) return font;
        const FontFile& other = font_->FileFor(mark, style);
        return other.Has(c) ? other : font;
    }

    // Adds `next` to the run if both can be shaped together; returns whether that was possible.
    static bool Join(Run& run, const Run& next) {
        if (run.font != next.font || run.part != next.part || run.level != next.level) return false;
        if (!IsNeutral(run.script) && !IsNeutral(next.script) && run.script != next.script) return false;
        if (IsNeutral(run.script)) run.script = next.script;
        return true;
    }

    void ShapeRun(const Run& run, size_t end) {
        if (!run.font || run.first == end) return;
        static const hb_language_t language = hb_language_from_string("en", -1);
        // Font features that are switched off. `rtla` would mirror brackets that are already mirrored. `liga` and
        // `clig` join letters into one glyph. They are only switched off in scripts whose letters can stand alone,
        // because some mesh modifiers move each character separately.
        static const hb_feature_t off[] = {FeatureOff("liga"), FeatureOff("clig"), FeatureOff("rtla")};
        const bool canStandAlone = CanDoWithoutLigatures(run.script);
        const std::u16string& shown = target_->shown_;
        hb_buffer_clear_contents(buffer_);
        hb_buffer_add_utf16(buffer_, reinterpret_cast<const uint16_t*>(shown.data()), static_cast<int>(shown.size()),
                            static_cast<unsigned>(run.first), static_cast<int>(end - run.first));
        hb_buffer_set_direction(buffer_, run.level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer_, run.script);
        hb_buffer_set_language(buffer_, language);
        hb_shape(run.font->Shaper(), buffer_, canStandAlone ? off : off + 2, canStandAlone ? 3 : 1);
        if (run.level % 2) hb_buffer_reverse_clusters(buffer_);  // restores the order in which the text is read

        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer_, &count);
        for (unsigned i = 0; i < count;) {
            unsigned next = i + 1;
            while (next < count && glyphs[next].cluster == glyphs[i].cluster) ++next;
            AddCluster(run, i, next, next < count ? glyphs[next].cluster : end);
            i = next;
        }
    }

    // Adds a cluster for the glyphs from `glyph` to before `endGlyph`. It stands for the characters up to before `end`.
    void AddCluster(const Run& run, unsigned glyph, unsigned endGlyph, size_t end) {
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer_, nullptr);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer_, nullptr);
        constexpr float kPart = 1.f / FontFile::kShaperUnits;

        ShapedText::Cluster& cluster = NewCluster(run, glyphs[glyph].cluster, end);
        cluster.font = run.font;
        if (end - cluster.shown == 1 && target_->shown_[cluster.shown] == ' ')
            cluster.kind = ShapedText::Cluster::Kind::Space;
        float pen = 0;
        for (; glyph < endGlyph; ++glyph) {
            const hb_glyph_position_t& position = positions[glyph];
            if (cluster.glyphCount < kMaxGlyphs) {
                target_->glyphs_.push_back(
                    {glyphs[glyph].codepoint, Vector2(pen + static_cast<float>(position.x_offset) * kPart,
                                                      static_cast<float>(position.y_offset) * kPart)});
                ++cluster.glyphCount;
            }
            pen += static_cast<float>(position.x_advance) * kPart;
        }
        cluster.width = pen * run.font->Scale() * static_cast<float>(target_->StyleOf(cluster).fontSize);
    }

    void AddLineFeed(const Run& place) {
        NewCluster(place, place.first, place.first + 1).kind = ShapedText::Cluster::Kind::LineFeed;
    }

    ShapedText::Cluster& NewCluster(const Run& run, size_t first, size_t end) {
        ShapedText::Cluster& cluster = target_->clusters_.emplace_back();
        cluster.firstGlyph = static_cast<uint32_t>(target_->glyphs_.size());
        cluster.shown = static_cast<uint16_t>(first);
        cluster.first = places_[first];
        cluster.length = static_cast<uint16_t>(places_[end - 1] + 1 - places_[first]);
        cluster.part = run.part;
        cluster.level = run.level;
        return cluster;
    }

    hb_buffer_t* buffer_;
    ShapedText* target_ = nullptr;
    const Font* font_ = nullptr;
    std::vector<uint16_t> places_;  // position in the original text of each visible character
    std::vector<uint16_t> partOf_;  // index of the part to which each visible character belongs
    std::vector<int8_t> levels_;
};

void ShapedText::Set(std::u16string text, const Font& font, const TextSettings& settings) {
    text_ = std::move(text);
    if (text_.size() > TextLayout::kMaxLength)
        text_.resize(TextLayout::kMaxLength - (U16_IS_LEAD(text_[TextLayout::kMaxLength - 1]) ? 1 : 0));
    shown_.clear();
    glyphs_.clear();
    clusters_.clear();
    knowsLineStarts_ = false;

    const CharacterStyle style = {std::max(settings.fontSize, 1), settings.fontStyle, {}};
    parts_ = settings.richText ? ReadRichText(text_, style) : std::vector<StyledPart>{{0, Length(), style}};
    TextShaper::Get().Fill(*this, font, settings);
}

float ShapedText::Width() const {
    float widest = 0;
    for (const Line& line : Break(0)) widest = std::max(widest, line.width);
    return widest;
}

void ShapedText::FindLineStarts() const {
    static const std::unique_ptr<UBreakIterator, decltype(&ubrk_close)> places = [] {
        UErrorCode error = U_ZERO_ERROR;
        return std::unique_ptr<UBreakIterator, decltype(&ubrk_close)>(ubrk_open(UBRK_LINE, "en", nullptr, 0, &error),
                                                                      &ubrk_close);
    }();
    knowsLineStarts_ = true;
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(places.get(), shown_.data(), static_cast<int32_t>(shown_.size()), &error);
    if (U_FAILURE(error)) return;
    auto cluster = clusters_.begin();
    for (int32_t place = ubrk_first(places.get()); place != UBRK_DONE; place = ubrk_next(places.get())) {
        while (cluster != clusters_.end() && cluster->shown < place) ++cluster;
        if (cluster != clusters_.end() && cluster->shown == place)
            cluster->mayStartLine = !IsInsideDuration(shown_, static_cast<size_t>(place));
    }
}

std::vector<ShapedText::Line> ShapedText::Break(float width) const {
    std::vector<Line> lines;
    uint32_t begin = 0, lastStart = 0;  // `lastStart` is the last position at which the line could be broken
    float used = 0;
    for (uint32_t i = 0; i < clusters_.size(); ++i) {
        const Cluster& cluster = clusters_[i];
        if (cluster.kind == Cluster::Kind::LineFeed) {
            lines.push_back(MakeLine(begin, i + 1));
            begin = lastStart = i + 1;
            used = 0;
            continue;
        }
        if (cluster.mayStartLine) lastStart = i;
        used += cluster.width;
        const bool isTooLong =
            width > 0 && cluster.kind == Cluster::Kind::Drawn && used > width + kRounding && i > begin;
        if (!isTooLong) continue;
        if (!knowsLineStarts_) {
            FindLineStarts();
            return Break(width);
        }
        const bool cutsWord = lastStart <= begin;
        const uint32_t end = cutsWord ? i : lastStart;
        lines.push_back(MakeLine(begin, end));
        lines.back().cutsWord = cutsWord;
        begin = lastStart = end;
        used = 0;
        i = end - 1;  // the next line begins with the first character after the break, so that one is measured again
    }
    lines.push_back(MakeLine(begin, static_cast<uint32_t>(clusters_.size())));
    return lines;
}

ShapedText::Line ShapedText::MakeLine(uint32_t begin, uint32_t end) const {
    Line line{begin, end};
    float spaces = 0;
    for (uint32_t i = begin; i < end; ++i) {
        const Cluster& cluster = clusters_[i];
        line.fontSize = std::max(line.fontSize, StyleOf(cluster).fontSize);
        spaces += cluster.width;
        if (cluster.kind != Cluster::Kind::Drawn) continue;
        line.width += spaces;
        spaces = 0;
    }
    if (begin == end) line.fontSize = parts_.back().style.fontSize;
    return line;
}

}  // namespace engine

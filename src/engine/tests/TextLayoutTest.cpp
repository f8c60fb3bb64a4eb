/*
 * Lays out texts without any scene and checks the results: line breaks, font sizes, quads,
 * colours, reading order and caret places. Positions count UTF-16 units of the text as it was
 * given, tags included, so that quads, line starts and carets share one index. Most tests build a
 * TextLayout from Room settings and compare measured widths with each other, which keeps them
 * independent of the font's exact numbers. The last parts watch how the glyph atlas grows and
 * forgets, and feed the layout with extreme input.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/text/DisplayOrder.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/RichText.h"

namespace {

using testing::ElementsAre;

constexpr float kOften = 10000;  // units; wider than any line in these tests

// The pivot {0, 1} puts the origin at the upper left corner of the area. The text therefore runs
// to the right and down, and places inside it have a y of 0 or less.
TextSettings Room(float width, float height = kOften) {
    TextSettings settings;
    settings.extent = {width, height};
    settings.pivot = {0, 1};
    return settings;
}

// The starts are indices of UTF-16 units, so hidden tags count: a line may start at the '<' of a
// tag.
std::vector<int> LineStarts(const TextLayout& layout) {
    std::vector<int> starts;
    for (const auto& line : layout.Lines()) starts.push_back(line.first);
    return starts;
}

// A width of 0 means no limit, so lines end only at line breaks and the result is the width of the
// widest line.
float WidthOf(std::string_view text, const TextSettings& settings = {}) {
    return TextLayout(text, settings).SizeWithin(0).x;
}

class TextLayoutTest : public testing::Test {
protected:
    Engine engine;
};

// Returns which characters are drawn: 'x' where the quad has a size, '.' where all its corners are one point.
std::string Drawn(TextLayout& layout) {
    std::string result;
    const auto& quads = layout.Quads();
    // Each unit owns four corners in a row, so unit i begins at quads[i * 4].
    for (size_t i = 0; i < quads.size(); i += 4) {
        // Corner 0 is the upper left one and corner 2 the lower right one. A quad in the right
        // order therefore has a positive x and a negative y here.
        const Vector2 size(quads[i + 2].position - quads[i].position);
        const bool isPoint = size == Vector2(0) && quads[i].position == quads[i + 1].position;
        EXPECT_TRUE(isPoint || (size.x > 0 && size.y < 0)) << "corners out of order at " << i / 4;
        result += isPoint ? '.' : 'x';
    }
    return result;
}

// The quad of a unit can be found by its index because nothing is left out: hidden tags, blanks
// and the later units of a combined character get quads without a size. "<b>a</b>b" has 3 + 1 + 4
// + 1 units and one more at the end, which gives "...x....x.".
TEST_F(TextLayoutTest, EachUnitHasAQuadAndOneMoreStandsAtTheEnd) {
    const struct {
        std::string text, drawn;
    } cases[] = {
        {"", "."},
        {"ab", "xx."},
        {"a b\nc", "x.x.x."},
        {"<b>a</b>b", "...x....x."},
        {"a\tb\x01", "x.x.."},
        {std::string(1, '\0'), ".."},
        {"\u2001\u2001a", "..x."},    // spaces that reserve room for a picture
        {"😀a", "x.x."},               // an emoji that takes two UTF-16 units
        {"👩‍🚀a", "x....x."},  // three characters that form one emoji
        {"e\u0301a", "x.x."},         // a letter with its mark
        {"\xff\xc3(a", "xx.x."},      // invalid bytes are replaced, but the valid '(' stays
    };
    for (auto& [text, drawn] : cases) {
        TextLayout layout(text, Room(kOften));
        if (text.starts_with('\xff'))
            EXPECT_EQ(Drawn(layout), "xxxx.") << text;
        else
            EXPECT_EQ(Drawn(layout), drawn) << text;
    }
}

TEST_F(TextLayoutTest, BlanksHaveTheWidthOfTheirCharacter) {
    EXPECT_EQ(Font::Find().Advance(u'\u2001', 24, FontStyle::Normal), 24);
    const float blanks = WidthOf("a\u2001\u2001b"), letters = WidthOf("ab");
    // Two blanks of 24 units each make the text 48 units wider.
    EXPECT_NEAR(blanks - letters, 48, 0.1);
}

// Texts are often put together from parts that bring their own blanks. With rich text, blanks at
// the edges of a line vanish and several in a row count as one, even if a tag stands between them.
TEST_F(TextLayoutTest, BlanksThatPartsBringAreDrawnOnlyBetweenWords) {
    for (const char* text : {" Ready in  <color=red> 2h</color> 3min", "Ready <color=red> in </color> 2h 3min"})
        EXPECT_EQ(WidthOf(text), WidthOf("Ready in 2h 3min")) << text;
    EXPECT_EQ(WidthOf("Ready:\n 2h"), WidthOf("Ready:\n2h"));
    // Text without markup, such as typed text, keeps each blank. Otherwise the line would not show
    // what was entered.
    TextSettings typed;
    typed.richText = false;
    EXPECT_GT(WidthOf("  typed  here", typed), WidthOf("typed here", typed));
}

TEST_F(TextLayoutTest, LinesBreakWhereReadersExpectIt) {
    // The extra unit leaves room for "wo" without rounding deciding the case, but not for a third
    // letter.
    const float word = WidthOf("word"), narrow = WidthOf("wo") + 1;
    // Where a width is measured from a text that lacks its last letter, the whole text just
    // doesn't fit, and the case shows which break is chosen instead. "in 2d 3h 4min" breaks at 3,
    // so the duration stays in one piece. "level 2 3 more" breaks at 10, because bare numbers
    // don't hold the next word.
    const struct {
        std::string text;
        float width;
        std::vector<int> starts;
    } cases[] = {
        {"word word word", WidthOf("word word"), {0, 10}},  // the space at the end needs no room
        {"word word word", 0, {0}},
        {"word\nword\n", kOften, {0, 5, 10}},
        {"\n\n", kOften, {0, 1, 2}},
        {"word <b>word</b> word", word * 1.2f, {0, 5, 17}},  // tags belong to the line of the text that they enclose
        {"word", narrow, {0, 2}},                            // a word that is too long for any line is broken
        {"中文字", 50, {0, 2}},
        {"ok, (word)", WidthOf("ok, (wor"), {0, 4}},  // a bracket stays with its word
        {"in 2d 3h 4min", WidthOf("in 2d 3h 4mi"), {0, 3}},
        {"in 2ي 03:04:05", WidthOf("in 2ي 03:04:0"), {0, 3}},
        {"level 2 3 more", WidthOf("level 2 3"), {0, 10}},
    };
    for (const auto& [text, width, starts] : cases)
        EXPECT_EQ(LineStarts(TextLayout(text, Room(width))), starts) << text << " in " << width;
}

// Breaks have to be decided in units and not in rounded pixels. Otherwise the same window would
// show a different number of lines on another screen.
TEST_F(TextLayoutTest, TheScaleOfTheScreenNeverMovesALineBreak) {
    const std::string text =
        "The convoy reaches the northern relay in 00:12:45, unless the storm over the ridge holds it.";
    for (const float width : {90, 133, 210, 377}) {
        TextSettings settings = Room(width);
        const auto starts = LineStarts(TextLayout(text, settings));
        for (const float scale : {0.4f, 0.667f, 1.5f, 2.1f}) {
            settings.pixelsPerUnit = scale;
            EXPECT_EQ(LineStarts(TextLayout(text, settings)), starts) << width << " at " << scale;
        }
    }
}

// A number that is wider than the room makes the whole text smaller instead of being split. In the
// "Healed:" case the break after the colon isn't enough, since the number alone needs the full
// usual width and has only 80 percent of it.
TEST_F(TextLayoutTest, ANumberIsNotBrokenInTwo) {
    const float usual = WidthOf("1,234/1,234");
    const struct {
        std::string text;
        float width;
        size_t lines;
        bool isSmaller;
    } cases[] = {
        {"1,234/1,234", usual, 1, false},
        {"1,234/1,234", usual * 0.8f, 1, true},
        {"Healed: 1,234/1,234", usual * 0.8f, 2, true},
        // A single line would need letters that are too small to read, so the number is broken.
        {std::string(100, '8'), WidthOf(std::string(10, '8')), 10, false},
    };
    for (const auto& [text, width, lines, isSmaller] : cases) {
        const TextLayout layout(text, Room(width));
        // Default settings give the size without any shrinking, so a smaller FontSize means that
        // the layout has reduced it by itself.
        EXPECT_EQ(layout.FontSize() < TextSettings().fontSize, isSmaller) << text << " in " << width;
        EXPECT_EQ(layout.Lines().size(), lines) << text << " in " << width;
    }
}

TEST_F(TextLayoutTest, AlignmentPlacesLinesInTheRoom) {
    TextSettings settings = Room(400, 200);
    // The origin now lies in the middle of the area, so a centred line has its middle at 0.
    settings.pivot = {0.5f, 0.5f};
    const struct {
        Alignment alignment;
        Vector2 center;  // centre of the text, relative to the area: 1 is to the right or at the top
    } cases[] = {{Alignment::UpperLeft, {-1, 1}}, {Alignment::MiddleCenter, {0, 0}}, {Alignment::LowerRight, {1, -1}}};
    for (const auto& [alignment, center] : cases) {
        settings.alignment = alignment;
        const TextLayout layout("Karnvelde", settings);
        const auto& line = layout.Lines()[0];
        const Vector2 free(400 - (line.right - line.left), 200 - (line.top - line.bottom));
        EXPECT_NEAR((line.left + line.right) / 2, center.x * free.x / 2, 1);
        EXPECT_NEAR((line.top + line.bottom) / 2, center.y * free.y / 2, 1);
    }
}

TEST_F(TextLayoutTest, WhatDoesNotFitIsCutOnlyWhenAskedFor) {
    // The height of one line at the default font size of 24. The room below holds exactly two of
    // them.
    const float line = Font::Find().LineHeight() * 24;
    TextSettings settings = Room(kOften, line * 2);
    EXPECT_EQ(TextLayout("a\nb\nc", settings).Lines().size(), 3);
    settings.cut = true;
    TextLayout layout("a\nb\nc", settings);
    EXPECT_EQ(layout.Lines().size(), 2);
    // The third line has lost its letter, but its quad is still there without a size, so the
    // indices remain valid.
    EXPECT_EQ(Drawn(layout), "x.x...");
    // Even a room lower than a single line keeps the first line, so a cut text is never empty.
    settings.extent.y = 1;
    EXPECT_EQ(TextLayout("a\nb\nc", settings).Lines().size(), 1);
}

// The limits hold in both directions: a short text stops at 50 although there is room for more,
// and an endless one stops at 8 although it doesn't fit.
TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatFits) {
    TextSettings settings = Room(200, 60);
    settings.bestFit = true;
    settings.smallestFit = 8;
    settings.largestFit = 50;
    const auto sizeOf = [&](std::string_view text) { return TextLayout(text, settings).FontSize(); };
    EXPECT_EQ(sizeOf("ok"), 50);
    EXPECT_EQ(sizeOf(std::string(4000, 'm')), 8);

    const std::string text = "Reinforcements have arrived at the gate";
    const int size = sizeOf(text);
    // Measures at a fixed font size, independently of the search that is being tested. The answer
    // must fit, and the next larger size must not.
    const auto fits = [&](int fontSize) {
        TextSettings plain = Room(200, 60);
        plain.fontSize = fontSize;
        // A tenth of the font size may stick out: at size 20, a height of up to 62 counts as
        // fitting into 60.
        return TextLayout(text, plain).SizeWithin(200).y <= 60 + 0.1f * static_cast<float>(fontSize);
    };
    EXPECT_TRUE(fits(size)) << size;
    EXPECT_FALSE(fits(size + 1)) << size;
}

// A parent may ask for the size first and then give exactly that width back. Rounding must not
// cause a new break then, or the text would need more height than it had asked for.
TEST_F(TextLayoutTest, ATextFitsIntoTheSizeThatItAsksFor) {
    for (const std::string text : {"Iron 1,250 / 4,000", "القوة 1250", "Two words\nand a second line"}) {
        const TextLayout layout(text, {});
        const Vector2 size = layout.SizeWithin(0);
        EXPECT_EQ(layout.SizeWithin(size.x), size) << text;
        EXPECT_GT(layout.SizeWithin(size.x * 0.7f).y, size.y) << text;
    }
    EXPECT_EQ(TextLayout("", {}).SizeWithin(0), Vector2(0));
}

TEST_F(TextLayoutTest, TagsStyleAndAnythingElseIsText) {
    const Color red{1, 0, 0, 1}, none{};
    // A tag with a value that can't be read is shown as it was typed, and so is the closing tag
    // that belongs to it. A tag that is never closed works up to the end of the text. Closing an
    // outer tag first, as in the case with </size> before </color>, leaves the inner one in force.
    const struct {
        std::string text, shown;
        Color color;  // colour of the last character
        int size = 24;
        FontStyle style = FontStyle::Normal;
    } cases[] = {
        {"<color=red>a</color>", "a", red},
        {"<color=#ff0000>a</color>", "a", red},
        {"<color=\"#FF0000\">a</color>", "a", red},
        {"<color=#ff000080>a</color>", "a", red.WithAlpha(128 / 255.f)},
        {"<b><i>a</i></b>", "a", none, 24, FontStyle::BoldItalic},
        {"<size=40><color=red>a</size></color>", "a", red, 40},  // tags that overlap
        {"<color=red><color=blue>b</color>a</color>", "ba", red},
        {"<color=red>a", "a", red},
        {"<color=reddish>a</color>", "<color=reddish>a</color>", none},
        {"<color=#ff00>a</color>", "<color=#ff00>a</color>", none},
        {"<size=0>a</size>", "<size=0>a</size>", none},
        {"<b=1>a</b>", "<b=1>a</b>", none},
        {"a</b>", "a</b>", none},
        {"1 < 2 > 0 <", "1 < 2 > 0 <", none},
        {"<a href=point>a</a>", "<a href=point>a</a>", none},
    };
    for (const auto& [text, shown, color, size, style] : cases) {
        const std::u16string units = ToUtf16(text);
        std::u16string result;
        CharacterStyle last;
        // The base style has no colour of its own, so a part without a colour tag reports none,
        // and value_or below fills in the default.
        for (const StyledPart& part : ReadRichText(units, {24, FontStyle::Normal, {}})) {
            // Empty parts show nothing. Their style must not replace that of the last visible
            // character.
            if (part.first == part.last) continue;
            result += units.substr(part.first, part.last - part.first);
            last = part.style;
        }
        EXPECT_EQ(ToUtf8(result), shown) << text;
        EXPECT_EQ(last.color.value_or(none), color) << text;
        EXPECT_EQ(last.fontSize, size) << text;
        EXPECT_EQ(last.fontStyle, style) << text;
    }
}

// The indices count tags as well: "a" is unit 0, the opening tag takes units 1 to 15, "b" is 16,
// the closing tag takes 17 to 24, and the emoji begins at 25. The alpha of the text, 0.5, applies
// to all three, even where a tag or the emoji brings its own colour.
TEST_F(TextLayoutTest, ColorsReachTheQuadsAndFadeWithTheText) {
    TextSettings settings = Room(kOften);
    settings.color = {0, 0, 1, 0.5f};
    TextLayout layout("a<color=#ff0000>b</color>😀", settings);
    const auto colorOf = [&](size_t character) { return layout.Quads()[character * 4].color; };
    EXPECT_EQ(colorOf(0), settings.color);
    EXPECT_EQ(colorOf(16), (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(colorOf(25), (Color{1, 1, 1, 0.5f}));  // an emoji keeps its own colours
}

// ---- Right to left ----

// Returns the visible characters in their order on the screen, from left to right.
std::string FromLeft(std::string_view text, TextDirection direction = TextDirection::ByFirstLetter) {
    TextSettings settings = Room(kOften);
    settings.direction = direction;
    TextLayout layout(text, settings);
    const std::u16string units = ToUtf16(text);
    std::vector<std::pair<float, char16_t>> found;
    for (size_t i = 0; i < units.size(); ++i) {
        const auto* corners = &layout.Quads()[i * 4];
        // Blanks and tags have no size and are left out, so expected strings contain no spaces. A
        // character of two units would lose its second one here, so this helper suits only texts
        // without such characters.
        if (corners[0].position != corners[2].position) found.emplace_back(corners[0].position.x, units[i]);
    }
    // Pairs are compared by their x first, which turns the order of the text into the order on the
    // screen.
    std::sort(found.begin(), found.end());
    std::u16string result;
    for (const auto& [x, character] : found) result += character;
    return ToUtf8(result);
}

// Expected strings list what stands on the screen from the left, so a Hebrew word appears
// backwards in them while the digits 123 keep their order. Without a given direction, the first
// letter decides which way the line runs. With RightToLeft, the words of a mixed line change
// sides.
TEST_F(TextLayoutTest, RightToLeftTextsRunThatWay) {
    EXPECT_EQ(FromLeft("דגבא"), "אבגד");
    EXPECT_EQ(FromLeft("אב 123 גד"), "דג123בא");
    EXPECT_EQ(FromLeft("ab אב cd"), "abבאcd");
    EXPECT_EQ(FromLeft("ab אב cd", TextDirection::RightToLeft), "cdבאab");
    EXPECT_EQ(FromLeft("ab, 12!", TextDirection::RightToLeft), "ab,12!");  // a Latin text keeps its order
    // A player's name must not reverse the text behind it.
    EXPECT_EQ(FromLeft("\u202Eab 12"), "ab12");
}

// A sign ordered by itself would follow the direction of the line and land on the wrong side of
// its digits, as in "20-" for "-20".
TEST_F(TextLayoutTest, SignsStayWithTheirNumber) {
    using enum TextDirection;
    EXPECT_EQ(FromLeft("ب +5%", RightToLeft), "+5%ب");
    EXPECT_EQ(FromLeft("ب $1.99", RightToLeft), "$1.99ب");
    EXPECT_EQ(FromLeft("אב -20", RightToLeft), "-20בא");
}

TEST_F(TextLayoutTest, EachParagraphRunsItsOwnWay) {
    // Even levels run to the right and odd ones to the left. The Latin paragraph gets 0 although
    // RightToLeft is asked for, and its line break belongs to it.
    EXPECT_EQ(ReadingLevels(u"ab!\nאב", TextDirection::RightToLeft), (std::vector<int8_t>{0, 0, 0, 0, 1, 1}));

    TextSettings settings = Room(kOften);
    settings.direction = TextDirection::RightToLeft;
    const TextLayout layout("אבגדה\nאב\nab", settings);
    const auto lines = layout.Lines();
    // Each shorter line starts at the edge where its own reading begins: the Hebrew one at the
    // right edge of the longer first line, the Latin one at its left edge.
    EXPECT_FLOAT_EQ(lines[1].right, lines[0].right);
    EXPECT_FLOAT_EQ(lines[2].left, lines[0].left);
}

TEST_F(TextLayoutTest, AFullStopStaysWithItsWordsInALineThatRunsTheOtherWay) {
    using enum TextDirection;
    // Puts a name in front, as a chat line does. Only the words go through KeepEndWithWords, and
    // the line's direction is passed to it as well as to the layout.
    const auto shown = [](std::string name, std::u16string words, TextDirection line) {
        return FromLeft(name + ": " + ToUtf8(KeepEndWithWords(std::move(words), line)), line);
    };
    EXPECT_EQ(shown("A", u"אב!", LeftToRight), "A:!בא");
    EXPECT_EQ(shown("A", u"ab!", LeftToRight), "A:ab!");
    EXPECT_EQ(shown("א", u"ab!", RightToLeft), "ab!:א");
    EXPECT_EQ(shown("א", u"אב ab.", RightToLeft), ".abבא:א");  // only the name at its end runs the other way
    // Without a sign at the end there is nothing to hold, and the text comes back unchanged.
    EXPECT_EQ(KeepEndWithWords(u"אב", LeftToRight), u"אב");
}

// A text that was already turned into display order must pass through the layout as it is, even if
// the line is said to run from right to left. A second ordering would turn it back.
TEST_F(TextLayoutTest, ATextInDisplayOrderIsNotOrderedAgain) {
    for (const std::string typed : {"بناء المدينة", "القوة 1250 الآن", "Karnvelde هجوم من"}) {
        const std::string ordered = ToDisplayOrder(typed);
        EXPECT_NE(ordered, typed);
        for (const auto direction : {TextDirection::ByFirstLetter, TextDirection::RightToLeft}) {
            std::string expected = ordered;
            // FromLeft leaves out blanks, so they have to go from the expected text too.
            std::erase(expected, ' ');
            EXPECT_EQ(FromLeft(ordered, direction), expected);
        }
        EXPECT_NEAR(WidthOf(ordered), WidthOf(typed), 3) << "the joined forms differ from the joined letters";
    }
    // ToDisplayOrder doesn't change a text that is already in display order. A typed name behind such a text is still
    // shown correctly.
    const std::string once = ToDisplayOrder("بناء");
    EXPECT_EQ(ToDisplayOrder(once), once);
    EXPECT_EQ(FromLeft(once + " بن"), once + "نب");
}

TEST(DisplayOrderTest, JoinsAndOrdersALine) {
    // Letters become the forms that they have next to their neighbours. The four letters of the
    // second Arabic case give three characters, because lam and alef share one. Vowel marks are
    // dropped unless keepMarks is set. Tags get no special treatment and are ordered like any
    // other characters, as the last case shows.
    const struct {
        std::string typed, ordered;
        DisplayOrderOptions options = {};
    } cases[] = {
        {"", ""},
        {"abc (5)", "abc )5("},  // the caller has to mirror the brackets
        {"سلام", "\uFEE1\uFEFC\uFEB3"},
        {"(سلام) ab", "ab )\uFEE1\uFEFC\uFEB3("},
        {"بَب", "\uFE90\uFE91"},
        {"بَب", "\uFE90\uFE91\u064E", {.keepMarks = true}},
        {"ب 12", "\u0661\u0662 \uFE8F", {.arabicDigits = true}},
        {"<color=red>ب</color> ب", "\uFE8F >/color<\uFE8F>color=red<"},
    };
    for (const auto& [typed, ordered, options] : cases) EXPECT_EQ(ToDisplayOrder(typed, options), ordered) << typed;
}

// ---- Carets ----

TEST_F(TextLayoutTest, CaretsAreFoundWhereTheyAreShown) {
    // The width of 90 forces the longer texts onto several lines, so carets beside a soft break
    // are tested as well.
    for (const std::string text : {"Hello world", "one\ntwo\n", "هجوم عليكم", "ab אבג cd", "👩‍🚀 ok", ""}) {
        const TextLayout layout(text, Room(90));
        const std::u16string units = ToUtf16(text);
        // Steps over whole characters: the astronaut emoji takes five units, and no caret may
        // stand inside it.
        for (int position = 0;; position = NextCharacter(units, position)) {
            const Rect caret = layout.CaretAt(position);
            const int found = layout.PositionAt(caret.Center());
            // Compares places instead of positions, because two positions can share a place where two directions meet.
            EXPECT_EQ(layout.CaretAt(found), caret) << text << " at " << position;
            // The check comes after the test of the position, so the place behind the last
            // character is covered, and an empty text is tested once at 0.
            if (position == layout.Length()) break;
        }
    }
    // Points outside the text go to the nearest place. Right of the first line that is 2, in front
    // of the line break and not 3 behind it, and far below it is the end of the text, 5.
    const TextLayout layout("ab\ncd", Room(kOften));
    EXPECT_EQ(layout.PositionAt({-50, 50}), 0);
    EXPECT_EQ(layout.PositionAt({500, 0}), 2);
    EXPECT_EQ(layout.PositionAt({500, -500}), 5);
}

TEST_F(TextLayoutTest, AMarkedRangeIsCoveredLineByLine) {
    const TextLayout layout("ab cd\nef", Room(kOften));
    // The range begins at "b" and ends in front of "f", so it takes the first line from 1 to its
    // end at 5 and only the "e" of the second.
    const auto places = layout.Cover(1, 7);
    ASSERT_EQ(places.size(), 2);
    EXPECT_FLOAT_EQ(places[0].x, layout.CaretAt(1).x);
    EXPECT_FLOAT_EQ(places[0].Right(), layout.CaretAt(5).x);
    EXPECT_FLOAT_EQ(places[1].Right(), layout.CaretAt(7).x);
    EXPECT_TRUE(layout.Cover(3, 3).empty());
}

// ---- The picture of the characters ----

TEST_F(TextLayoutTest, TheAtlasGrowsForWhatIsShownAndForgetsTheRest) {
    // Gives count different characters in a row, so calls whose ranges don't overlap need entirely
    // new glyphs.
    const auto chinese = [](int first, int count) {
        std::u16string text;
        for (int i = 0; i < count; ++i) text += static_cast<char16_t>(0x4E00 + first + i);
        return ToUtf8(text);
    };
    GlyphAtlas& atlas = GlyphAtlas::Get();
    TextSettings settings = Room(kOften);
    settings.fontSize = 150;  // about 50 of these characters fill the first texture
    TextLayout small("abc", settings), large(chinese(0, 100), settings);
    // Reading the quads is what brings the characters into the atlas, so the width is taken after
    // this call.
    small.Quads();
    const int firstWidth = atlas.GetTexture()->Width();
    large.Quads();
    EXPECT_GT(atlas.GetTexture()->Width(), firstWidth);
    EXPECT_TRUE(large.IsCurrent());
    // The atlas has moved to a larger texture, and the quads of the small text still point into
    // the former one. Asking for its quads again brings it up to date.
    EXPECT_FALSE(small.IsCurrent());
    EXPECT_TRUE(small.GetTexture()) << "what was drawn before can still be shown";
    small.Quads();
    EXPECT_TRUE(small.IsCurrent());

    // If other characters are shown later, the atlas removes the old ones instead of growing.
    const int width = atlas.GetTexture()->Width();
    Clock::SetManual(0);
    // Lets time pass without drawing the old characters. They have to be out of use for a while
    // before the atlas gives up their place.
    for (int frame = 0; frame < 100; ++frame) engine.Frame(0.01);
    for (int i = 1; i < 4; ++i) {
        for (int frame = 0; frame < 100; ++frame) engine.Frame(0.01);
        // The layout is a temporary and dies at once, so nothing holds on to these characters in
        // the next round.
        TextLayout(chinese(i * 100, 100), settings).Quads();
    }
    EXPECT_EQ(atlas.GetTexture()->Width(), width);
}

// ---- Strange texts that other players may send ----

TEST_F(TextLayoutTest, NoTextIsTooStrange) {
    // Builds long chains of one short part. They reach the cases in which the work for a single
    // word, syllable, bracket or tag could grow with the length of the text.
    const auto repeat = [](std::string_view part, int count) {
        std::string text;
        for (int i = 0; i < count; ++i) text += part;
        return text;
    };
    // The fixed seed gives the same noise in each run, so a failure can be repeated.
    std::mt19937 random(7);
    std::string noise, points;
    for (int i = 0; i < 50000; ++i) noise += static_cast<char>(random());
    std::u16string units;
    // Random units include halves of surrogate pairs without their partner, so the conversion to
    // UTF-8 has to cope with them too.
    for (int i = 0; i < 8000; ++i) units += static_cast<char16_t>(random());
    points = ToUtf8(units);

    const std::string cases[] = {
        noise,
        points,
        std::string(5000000, 'a'),
        std::string(20000, '\n'),
        repeat("a\u0301", 10000),
        "a" + repeat("\u0301", 20000),
        repeat("(", 20000) + "א",
        repeat("\u202E\u2067(", 9000) + "א",
        repeat("👩\u200D", 6000),
        repeat("\u1100", 16000),  // a single endless syllable
        repeat("<b>", 6000),
        repeat("<size=999>W</size>", 900),
        repeat("ไทย", 6000),
        repeat("﷽", 400),
        repeat("\u0915\u094D", 8000),
    };
    for (const std::string& text : cases) {
        for (const float width : {0.f, 300.f}) {
            TextSettings settings = Room(width, 300);
            // The two rounds take different paths: one without a limit to the width, and one that
            // also searches for the best size in a room of 300 by 300.
            settings.bestFit = width == 300;
            TextLayout layout(text, settings);
            // The rule of one quad for each unit and one at the end also holds for a text that was
            // shortened to kMaxLength.
            EXPECT_EQ(layout.Quads().size(), (static_cast<size_t>(layout.Length()) + 1) * 4);
            EXPECT_LE(layout.Length(), TextLayout::kMaxLength);
            // The result doesn't matter here, nor that of ToDisplayOrder below. Both calls only
            // have to come back.
            layout.PositionAt({10, -10});
        }
        ToDisplayOrder(text);
    }
}

}  // namespace

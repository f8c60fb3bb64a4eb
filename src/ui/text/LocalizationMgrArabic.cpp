#include "core/OvrenDebug.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/text/DisplayOrder.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TextUtils.h"

namespace {

constexpr float kFallbackWidth = 300, kAmpleHeight = 5000;
constexpr const char* kColorEnd = "</color>";

// Splits the text at each angle bracket.
std::vector<std::string> PiecesOf(const std::string& text) {
    std::vector<std::string> pieces(1);
    for (const char c : text) c == '<' || c == '>' ? void(pieces.emplace_back()) : pieces.back().push_back(c);
    return pieces;
}

bool OpensColor(const std::string& piece) { return piece.find("color=") != std::string::npos; }
bool ClosesColor(const std::string& piece) { return !OpensColor(piece) && piece.find("/color") != std::string::npos; }
bool IsColorTag(const std::string& piece) { return OpensColor(piece) || ClosesColor(piece); }

std::string AsWritten(const std::string& piece) {
    return IsColorTag(piece) || piece == "a href=point" || piece == "/a" ? "<" + piece + ">" : piece;
}

// Returns whether the text is in display order already. Such a text contains the joined forms of letters.
bool IsInDisplayOrder(const std::string& text) {
    return std::ranges::any_of(ToUtf16(text), [](char16_t c) { return c >= 0xFB50 && TextUtils::IsRTLCharacter(c); });
}

// Returns the positions in `units` at which the element's lines begin, and behind them the length of `units`.
std::vector<size_t> LineBreaks(Text& element, const std::string& text, const std::u16string& units) {
    std::vector<size_t> breaks{0};
    const auto fitter = element.GetComponent<SizeFitter>();
    if (fitter && fitter->GetFit(Axis::Horizontal) == SizeFitter::Fit::Preferred) {
        for (size_t at = 0; at < units.size(); ++at)
            if (units[at] == u'\n') breaks.push_back(at + 1);
    } else {
        const TextLayout layout = LocalizationMgr::GetTextGenerator(element, text);
        for (size_t line = 1; line < layout.Lines().size(); ++line) breaks.push_back(layout.Lines()[line].first);
    }
    breaks.push_back(units.size());
    return breaks;
}

}  // namespace

TextLayout LocalizationMgr::GetTextGenerator(Text& textUI, const std::string& text) {
    textUI.SetText(text);
    Vector2 room = textUI.GetRect().Size();
    const auto parent = textUI.Owner().Parent();
    if (room.x <= 0 && parent && parent->Rect()) room.x += parent->Rect()->SizeDelta().x;
    if (room.x <= 0) {
        OvrenDebug::LogError(textUI.Name() + "   :没有长度");
        room.x = kFallbackWidth;
    }
    return TextLayout(text, textUI.SettingsFor({room.x, std::max(room.y, kAmpleHeight)}));
}

std::string LocalizationMgr::FixArabicUITextLines(const Handle<Text>& textUIItem, bool useTashkeel, bool hinduNumbers,
                                                  const std::string& text, bool Fix, bool leftDown) {
    // Without an element the line breaks are unknown, so the text stays as it is; the Text that shows it will put it
    // into display order. With `Fix`, a text that is already in display order stays as it is; without `Fix`, a text
    // that isn't.
    if (!textUIItem || !TextUtils::IsRTLInput(text) || Fix == IsInDisplayOrder(text)) return text;

    const std::u16string units = ToUtf16(text);
    const std::vector<size_t> breaks = LineBreaks(*textUIItem, text, units);
    const std::string preCol = FindColor(text);
    bool fillColor = false;
    std::vector<std::string> lines;
    for (size_t i = 0; i + 1 < breaks.size(); ++i) {
        std::string line = ToUtf8(units.substr(breaks[i], breaks[i + 1] - breaks[i]));
        std::erase(line, '\n');
        if (Fix) line = ReturnP(ToDisplayOrder(line, {.keepMarks = useTashkeel, .arabicDigits = hinduNumbers}));
        lines.push_back(breaks.size() > 2 ? FixAribiaOneLineColor(line, preCol, fillColor) : line);
    }
    if (leftDown) std::ranges::reverse(lines);
    return fmt::format("{}", fmt::join(lines, "\n"));
}

std::string LocalizationMgr::FixGMTString(const Handle<Text>& textUIItem, const std::string& text) {
    const std::string fixed = FixArabicUITextLines(textUIItem, false, false, text, true, false);
    return fixed == text ? text : FixColorSymble(fixed);
}

std::string LocalizationMgr::ReturnP(std::string text) {
    static constexpr std::string_view kBrackets = "()<>[]", kTurned = ")(><  ";
    for (char& c : text)
        if (const size_t at = kBrackets.find(c); at != std::string_view::npos) c = kTurned[at];
    return text;
}

// ---- Colours ----

std::string LocalizationMgr::FindColor(const std::string& text) {
    const auto pieces = PiecesOf(text);
    const auto first = std::ranges::find_if(pieces, OpensColor);
    return first == pieces.end() ? "<>" : AsWritten(*first);
}

// Repairs the colour tags of a line in display order. There, an opening tag is at the right end of its colour and a
// closing one at the left.
std::string LocalizationMgr::FixAribiaOneLineColor(const std::string& preText, const std::string& preCol,
                                                   bool& fillColor) {
    const auto pieces = PiecesOf(preText);
    const auto opens = std::ranges::count_if(pieces, OpensColor), closes = std::ranges::count_if(pieces, ClosesColor);
    if (opens + closes == 0) return fillColor ? preCol + preText + kColorEnd : preText;

    const auto joined = [&](auto replaced, const std::string& by) {
        std::string line;
        for (auto piece = pieces.begin(); piece != pieces.end(); ++piece)
            line += piece == replaced ? by : AsWritten(*piece);
        return line;
    };
    fillColor = closes < opens;
    if (closes < opens) return preCol + joined(std::ranges::find_if(pieces, OpensColor), kColorEnd);
    if (closes > opens) return joined(std::ranges::find_if(pieces, ClosesColor), preCol) + kColorEnd;
    if (ClosesColor(*std::ranges::find_if(pieces, IsColorTag))) return preText;
    return preCol + joined(pieces.end(), "") + kColorEnd;
}

std::string LocalizationMgr::FixColorSymble(const std::string& preText) {
    const auto pieces = PiecesOf(preText);
    std::vector<std::string> openings;
    std::ranges::copy_if(pieces, std::back_inserter(openings), OpensColor);
    if (openings.empty()) return preText;

    std::string text;
    size_t tags = 0;
    for (const std::string& piece : pieces) {
        if (!IsColorTag(piece)) {
            text += AsWritten(piece);
            continue;
        }
        text += tags % 2 == 0 ? AsWritten(openings[std::min(tags / 2, openings.size() - 1)]) : kColorEnd;
        ++tags;
    }
    return tags % 2 == 0 ? text : text + kColorEnd;
}

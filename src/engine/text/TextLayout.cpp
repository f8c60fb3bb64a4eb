#include "engine/text/TextLayout.h"

#include "engine/text/DisplayOrder.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ShapedText.h"
#include "engine/text/Unicode.h"

namespace engine {

using Cluster = ShapedText::Cluster;

namespace {

// Below this size in pixels, a character is drawn separately for each quarter of a pixel, which keeps the spacing even.
// Larger characters look best on whole pixels.
constexpr float kSmallSize = 22;
constexpr float kLargestDrawnSize = 160;  // in pixels; larger characters are enlarged from this size
// Share of the font size that may reach below the area before a line counts as too low.
constexpr float kOverhang = 0.1f;

bool RunsLeft(const Cluster& cluster) { return cluster.level % 2 != 0; }

bool HaveSameCharacters(const TextSettings& a, const TextSettings& b) {
    return a.font == b.font && a.fontSize == b.fontSize && a.fontStyle == b.fontStyle && a.richText == b.richText &&
           a.direction == b.direction;
}

// Vertical positions of the lines before the text is scaled, measured downwards from the top of the first line.
struct Stack {
    std::vector<float> baselines;
    std::vector<float> bottoms;
    float width = 0;

    Stack(const std::vector<ShapedText::Line>& lines, const Font& font, float spacing) {
        float bottom = 0;
        for (const ShapedText::Line& line : lines) {
            const auto size = static_cast<float>(line.fontSize);
            const float ascent = font.Ascent() * size, descent = font.Descent() * size;
            const float below = baselines.empty() ? 0 : bottom - baselines.back();
            baselines.push_back(baselines.empty() ? ascent : baselines.back() + (below + ascent) * spacing);
            bottom = baselines.back() + descent;
            bottoms.push_back(bottom);
            width = std::max(width, line.width);
        }
    }
    float Height() const { return bottoms.back(); }
};

// Returns the font size. It is reduced if a number or word is wider than the area and would have to be broken in two.
// If the text would become too small to read, the size stays unchanged.
int UnbrokenSize(const ShapedText& shaped, const TextSettings& settings) {
    constexpr int kLeastReadable = 18;
    const int usual = std::max(settings.fontSize, 1);
    const auto cutsWord = [&](int size) {
        const auto lines = shaped.Break(settings.extent.x * static_cast<float>(usual) / static_cast<float>(size));
        return std::ranges::any_of(lines, &ShapedText::Line::cutsWord);
    };
    if (!settings.wrap || settings.extent.x <= 0 || !cutsWord(usual)) return usual;
    int size = usual;
    while (size > kLeastReadable && cutsWord(size)) --size;
    return cutsWord(size) ? usual : size;
}

}  // namespace

TextLayout::TextLayout() : TextLayout({}, {}) {}
TextLayout::TextLayout(std::string_view text, const TextSettings& settings) : shaped_(std::make_unique<ShapedText>()) {
    Set(text, settings);
}
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;
TextLayout::~TextLayout() = default;

void TextLayout::Set(std::string_view text, const TextSettings& settings) {
    text = text.substr(0, kMaxLength * 3);  // a UTF-16 unit takes at most three bytes
    const bool isShaped = !lines_.empty() && text == text_ && HaveSameCharacters(settings, settings_);
    if (isShaped && settings == settings_) return;
    settings_ = settings;
    measured_ = {};
    if (!isShaped) {
        text_ = text;
        shaped_->Set(ToUtf16(text), Font::Find(settings.font), settings);
    }
    Arrange();
}

int TextLayout::Length() const { return shaped_->Length(); }

float TextLayout::ScaleFor(int fontSize) const {
    return static_cast<float>(fontSize) / static_cast<float>(std::max(settings_.fontSize, 1));
}

int TextLayout::FittingSize() const {
    const Font& font = Font::Find(settings_.font);
    const auto fits = [&](int size) {
        const float scale = ScaleFor(size);
        const auto lines = shaped_->Break(settings_.wrap ? settings_.extent.x / scale : 0);
        const Stack stack(lines, font, settings_.lineSpacing);
        return std::none_of(lines.begin(), lines.end(), [](const auto& line) { return line.cutsWord; }) &&
               (settings_.wrap || stack.width * scale <= settings_.extent.x) &&
               (stack.Height() - kOverhang * static_cast<float>(settings_.fontSize)) * scale <= settings_.extent.y;
    };
    int smallest = std::max(settings_.smallestFit, 1), largest = std::max(settings_.largestFit, smallest);
    while (smallest < largest) {
        const int size = (smallest + largest + 1) / 2;
        if (fits(size))
            smallest = size;
        else
            largest = size - 1;
    }
    return smallest;
}

void TextLayout::Arrange() {
    quads_.clear();
    texture_ = nullptr;
    fontSize_ = settings_.bestFit ? FittingSize() : UnbrokenSize(*shaped_, settings_);
    scale_ = ScaleFor(fontSize_) * settings_.pixelsPerUnit;

    const Font& font = Font::Find(settings_.font);
    const Vector2 room = settings_.extent * settings_.pixelsPerUnit;
    auto broken = shaped_->Break(settings_.wrap ? room.x / scale_ : 0);
    const Stack stack(broken, font, settings_.lineSpacing);
    if (settings_.cut) {
        const float lowest = room.y / scale_ + kOverhang * static_cast<float>(settings_.fontSize);
        const size_t fitting =
            std::upper_bound(stack.bottoms.begin(), stack.bottoms.end(), lowest) - stack.bottoms.begin();
        broken.resize(std::max<size_t>(fitting, 1));  // shows at least one line
    }

    const Vector2 before = FreeSpaceBefore(settings_.alignment);
    const float height = stack.bottoms[broken.size() - 1] * scale_;
    const float top = room.y * (1 - settings_.pivot.y) - (room.y - height) * before.y;
    lines_.clear();
    firstClusters_.clear();
    lefts_.assign(shaped_->Clusters().size(), 0);
    for (size_t i = 0; i < broken.size(); ++i) {
        const ShapedText::Line& line = broken[i];
        const float size = static_cast<float>(line.fontSize) * scale_;
        const float width = line.width * scale_;
        Line& placed = lines_.emplace_back();
        // `first` is the position directly behind the previous line, so that tags between the two belong to this line.
        if (line.begin > 0) {
            const Cluster& previous = shaped_->Clusters()[line.begin - 1];
            placed.first = previous.first + previous.length;
        }
        placed.left = -room.x * settings_.pivot.x + (room.x - width) * before.x;
        // In a left-aligned text, right-to-left lines are aligned at their right ends, where they begin.
        if (before.x == 0 && settings_.direction == TextDirection::RightToLeft &&
            std::any_of(shaped_->Clusters().begin() + line.begin, shaped_->Clusters().begin() + line.end, RunsLeft))
            placed.left += stack.width * scale_ - width;
        placed.right = placed.left + width;
        placed.baseline = std::round(top - stack.baselines[i] * scale_);
        placed.top = placed.baseline + font.Ascent() * size;
        placed.bottom = placed.baseline - font.Descent() * size;
        firstClusters_.push_back(line.begin);
        PlaceClusters(line.begin, line.end, placed.left);
    }
    firstClusters_.push_back(broken.back().end);
}

void TextLayout::PlaceClusters(uint32_t begin, uint32_t end, float left) {
    const auto& clusters = shaped_->Clusters();
    uint32_t visibleEnd = end;
    while (visibleEnd > begin && clusters[visibleEnd - 1].kind != Cluster::Kind::Drawn) --visibleEnd;

    float pen = left;
    const auto place = [&](uint32_t i) {
        lefts_[i] = pen;
        pen += clusters[i].width * scale_;
    };
    if (std::none_of(clusters.begin() + begin, clusters.begin() + end, RunsLeft)) {
        for (uint32_t i = begin; i < end; ++i) place(i);
        return;
    }
    std::vector<int8_t> levels;
    for (uint32_t i = begin; i < visibleEnd; ++i) levels.push_back(clusters[i].level);
    for (const int i : OrderByLevels(std::move(levels))) place(begin + static_cast<uint32_t>(i));
    // Spaces at the end of a line are placed outside of its width, on the side on which the line ends.
    for (uint32_t i = visibleEnd; i < end; ++i) {
        if (!RunsLeft(clusters[i])) {
            place(i);
        } else {
            left -= clusters[i].width * scale_;
            lefts_[i] = left;
        }
    }
}

// ---- Drawing ----

bool TextLayout::IsCurrent() const { return texture_ && texture_ == GlyphAtlas::Get().GetTexture(); }

const std::vector<UIVertex>& TextLayout::Quads() {
    // If a character doesn't fit into the GlyphAtlas, the atlas replaces its texture, and all quads have to be built
    // again.
    constexpr int kMaxTries = 4;
    for (int i = 0; i < kMaxTries && !IsCurrent(); ++i) DrawQuads();
    return quads_;
}

void TextLayout::DrawQuads() {
    texture_ = GlyphAtlas::Get().GetTexture();
    quads_.assign((static_cast<size_t>(Length()) + 1) * 4, {});
    size_t next = 0;
    Vector3 pen(0);
    const auto leaveEmpty = [&](size_t end) {  // leaves the quads of all characters before this one empty
        for (; next < end * 4; ++next) quads_[next].position = pen;
    };
    for (size_t line = 0; line < lines_.size(); ++line) {
        pen = {EdgeAt(line, lines_[line].first), lines_[line].baseline, 0};
        for (uint32_t i = firstClusters_[line]; i < firstClusters_[line + 1]; ++i) {
            const Cluster& cluster = shaped_->Clusters()[i];
            leaveEmpty(cluster.first);
            pen.x = LeadingEdge(i);
            leaveEmpty(cluster.first + 1);
            if (cluster.glyphCount > 0) DrawCluster(i, pen, &quads_[size_t(cluster.first) * 4]);
            pen.x = TrailingEdge(i);
        }
    }
    leaveEmpty(static_cast<size_t>(Length()) + 1);
}

void TextLayout::DrawCluster(uint32_t index, Vector3 pen, UIVertex* corners) const {
    const Cluster& cluster = shaped_->Clusters()[index];
    const CharacterStyle& style = shaped_->StyleOf(cluster);
    const float size = static_cast<float>(style.fontSize) * scale_ * cluster.font->Scale();
    GlyphLook look;
    look.size = std::min(size, kLargestDrawnSize);
    look.isBold = IsBold(style.fontStyle);
    // Arabic has no italics. Slanted letters of a text that runs to the left would look like a mistake.
    look.isSlanted = IsItalic(style.fontStyle) && cluster.level == 0;
    pen.x = lefts_[index];
    if (size < kSmallSize) {
        const float whole = std::floor(pen.x);
        look.quarter = static_cast<int>((pen.x - whole) * 4);
        pen.x = whole;
    } else {
        pen.x = std::round(pen.x);
    }
    const GlyphAtlas::Glyph glyph = GlyphAtlas::Get().Find(*cluster.font, shaped_->GlyphsOf(cluster), look);
    if (glyph.width == 0) return;

    Color color = style.color ? style.color->WithAlpha(style.color->a * settings_.color.a) : settings_.color;
    if (glyph.isColored) color = Color().WithAlpha(color.a);
    const float stretch = size / look.size;
    const float left = pen.x + static_cast<float>(glyph.left) * stretch,
                right = left + static_cast<float>(glyph.width) * stretch;
    const float top = pen.y + static_cast<float>(glyph.top) * stretch,
                bottom = top - static_cast<float>(glyph.height) * stretch;
    const Vector2 part = 1.f / Vector2(texture_->Width(), texture_->Height());
    const Vector2 from = Vector2(glyph.x, glyph.y) * part,
                  to = Vector2(glyph.x + glyph.width, glyph.y + glyph.height) * part;
    corners[0] = {{left, top, 0}, color, {from.x, 1 - from.y}};
    corners[1] = {{right, top, 0}, color, {to.x, 1 - from.y}};
    corners[2] = {{right, bottom, 0}, color, {to.x, 1 - to.y}};
    corners[3] = {{left, bottom, 0}, color, {from.x, 1 - to.y}};
}

// ---- Measuring ----

Vector2 TextLayout::SizeWithin(float width) const {
    if (shaped_->Clusters().empty()) return Vector2(0);
    Measured& known = measured_[width > 0];
    if (known.width == width) return known.size;
    const float scale = settings_.pixelsPerUnit * (settings_.bestFit ? ScaleFor(settings_.largestFit) : 1);
    const Stack stack(shaped_->Break(width / scale), Font::Find(settings_.font), settings_.lineSpacing);
    known = {width, Vector2(stack.width, stack.Height()) * scale};
    return known.size;
}

float TextLayout::LeadingEdge(uint32_t index) const {
    const Cluster& cluster = shaped_->Clusters()[index];
    return lefts_[index] + (RunsLeft(cluster) ? cluster.width * scale_ : 0);
}

float TextLayout::TrailingEdge(uint32_t index) const {
    const Cluster& cluster = shaped_->Clusters()[index];
    return lefts_[index] + (RunsLeft(cluster) ? 0 : cluster.width * scale_);
}

size_t TextLayout::LineOf(int position) const {
    const auto after = std::upper_bound(lines_.begin() + 1, lines_.end(), position,
                                        [](int wanted, const Line& line) { return wanted < line.first; });
    return after - lines_.begin() - 1;
}

float TextLayout::EdgeAt(size_t line, int position) const {
    const uint32_t begin = firstClusters_[line], end = firstClusters_[line + 1];
    if (begin == end) return lines_[line].left;
    const auto& clusters = shaped_->Clusters();
    const auto after = std::upper_bound(clusters.begin() + begin, clusters.begin() + end, position,
                                        [](int wanted, const Cluster& cluster) { return wanted < cluster.first; });
    if (after == clusters.begin() + begin) return LeadingEdge(begin);
    const auto index = static_cast<uint32_t>(after - clusters.begin() - 1);
    const float part = static_cast<float>(position - clusters[index].first) / clusters[index].length;
    return Lerp(LeadingEdge(index), TrailingEdge(index), part);
}

Rect TextLayout::CaretAt(int position) const {
    const size_t line = LineOf(position);
    return {EdgeAt(line, position), lines_[line].bottom, 0, lines_[line].top - lines_[line].bottom};
}

int TextLayout::PositionAt(Vector2 point) const {
    size_t line = 0;
    while (line + 1 < lines_.size() && point.y < lines_[line].bottom) ++line;

    int nearest = lines_[line].first;
    float distance = INFINITY;
    const auto consider = [&](int position, float edge) {
        if (std::abs(edge - point.x) >= distance) return;
        distance = std::abs(edge - point.x);
        nearest = position;
    };
    const uint32_t begin = firstClusters_[line], end = firstClusters_[line + 1];
    for (uint32_t i = begin; i < end; ++i) consider(shaped_->Clusters()[i].first, LeadingEdge(i));
    // Only the last line's end is a place of its own for the caret: the end of any other line is the start of the next
    // one.
    if (line + 1 == lines_.size() && begin < end) consider(Length(), TrailingEdge(end - 1));
    return nearest;
}

std::vector<Rect> TextLayout::Cover(int first, int last) const {
    std::vector<Rect> places;
    for (size_t line = 0; line < lines_.size(); ++line) {
        const float height = lines_[line].top - lines_[line].bottom;
        bool isNew = true;
        for (uint32_t i = firstClusters_[line]; i < firstClusters_[line + 1]; ++i) {
            const Cluster& cluster = shaped_->Clusters()[i];
            if (cluster.first < first || cluster.first >= last || cluster.width <= 0) continue;
            const Rect place{lefts_[i], lines_[line].bottom, cluster.width * scale_, height};
            constexpr float kTouching = 0.01f;
            isNew = isNew || (std::abs(place.x - places.back().Right()) > kTouching &&
                              std::abs(place.Right() - places.back().x) > kTouching);
            if (std::exchange(isNew, false))
                places.push_back(place);
            else
                places.back() = places.back().Unite(place);
        }
    }
    return places;
}

}  // namespace engine

#include "engine/Curve.h"

#include <charconv>

#include "engine/content/Theme.h"

namespace engine {

namespace {

std::string_view Trim(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    return text;
}

float ReadNumber(std::string_view text) {
    float number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size())
        throw std::invalid_argument(fmt::format("\"{}\" is no number", text));
    return number;
}

// Reads points such as "0 5, 0.2 8". Calls `add` for each one, with its time and the text of its value.
template <class Add>
void ReadPoints(std::string_view text, const Add& add) {
    while (!text.empty()) {
        const size_t comma = std::min(text.find(','), text.size());
        const std::string_view point = Trim(text.substr(0, comma));
        text.remove_prefix(std::min(comma + 1, text.size()));
        const size_t gap = point.find(' ');
        if (gap == std::string_view::npos) throw std::invalid_argument(fmt::format("\"{}\" lacks its value", point));
        add(ReadNumber(point.substr(0, gap)), Trim(point.substr(gap)));
    }
}

// Returns the points of a curve before and after this time, and how far the time lies between them, from 0 to 1.
template <class Point>
std::tuple<const Point&, const Point&, float> Around(const std::vector<Point>& points, float time) {
    const auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
    if (next == points.begin()) return {points.front(), points.front(), 0};
    if (next == points.end()) return {points.back(), points.back(), 0};
    const Point& before = *(next - 1);
    return {before, *next, (time - before.time) / (next->time - before.time)};
}

}  // namespace

Curve Curve::Parse(std::string_view text) {
    Curve curve;
    ReadPoints(text, [&](float time, std::string_view value) { curve.points_.push_back({time, ReadNumber(value)}); });
    return curve;
}

float Curve::At(float time, float otherwise) const {
    if (points_.empty()) return otherwise;
    const auto [from, to, part] = Around(points_, time);
    return Lerp(from.value, to.value, part);
}

ColorGradient ColorGradient::Parse(std::string_view text) {
    ColorGradient gradient;
    ReadPoints(text, [&](float time, std::string_view color) {
        gradient.points_.push_back({time, Theme::Current().ReadColor(color)});
    });
    return gradient;
}

Color ColorGradient::At(float time) const {
    if (points_.empty()) return Color();
    const auto [from, to, part] = Around(points_, time);
    const Color &a = from.color, &b = to.color;
    return {Lerp(a.r, b.r, part), Lerp(a.g, b.g, part), Lerp(a.b, b.b, part), Lerp(a.a, b.a, part)};
}

}  // namespace engine

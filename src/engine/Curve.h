#pragma once

namespace engine {

// A number that changes over time: points joined by straight lines, level before the first point and after the last. In
// templates "0 0, 0.2 1, 1 0": pairs of time and value.
class Curve {
public:
    struct Point {
        float time, value;
    };
    Curve() = default;
    Curve(std::initializer_list<Point> points) : points_(points) {}
    static Curve Parse(std::string_view text);  // reads a curve; throws if the text is malformed

    // Returns the value at this time; `otherwise` if the curve has no points.
    float At(float time, float otherwise = 1) const;

private:
    std::vector<Point> points_;
};

// A colour that changes over time. In templates "0 #FFFFFF, 1 #FF800000": pairs of time and colour.
class ColorGradient {
public:
    struct Point {
        float time;
        Color color;
    };
    ColorGradient() = default;
    ColorGradient(std::initializer_list<Point> points) : points_(points) {}
    static ColorGradient Parse(std::string_view text);  // reads a gradient; throws if the text is malformed

    Color At(float time) const;  // returns the colour at this time; white if the gradient has no points

private:
    std::vector<Point> points_;
};

}  // namespace engine

#pragma once

// Scatters copies of its child models over the plain, in groups, wherever there are neither ways nor blocks. All copies
// get the materials of the first model.
class PlainGrowth : public Component {
public:
    void OnStart() override;

private:
    BOUND(PlainGrowth)

    float Chance(float least, float most) { return std::uniform_real_distribution(least, most)(random_); }
    Vector2 ChooseMiddle();

    int groups = 20, each = 5;
    float spread = 4;       // half the width of a group of copies
    float distance = 0.6f;  // minimum distance from ways and blocks for a copy of scale 1
    Vector2 center{0, 5}, area{110, 90};
    Vector2 sizes{0.7f, 1.3f};  // scale of the smallest and of the largest copy
    int seed = 1;
    std::mt19937 random_;
};

/*
 * Builds a small city out of coloured solids, with a camera looking down on it and, on request, a
 * layer of panels. Builder puts together one house as a list of solids, drawing its variations
 * from a random generator seeded with the number of the house. City turns each list into one mesh
 * renderer and places the houses in a grid. Since the seeds are fixed, repeated runs of a build
 * get the same houses.
 */
#include "City.h"

#include <random>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/canvas/UIRect.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Text.h"

namespace {

constexpr Color kStone{0.86f, 0.80f, 0.70f, 1}, kDark{0.45f, 0.42f, 0.42f, 1}, kWood{0.62f, 0.44f, 0.29f, 1},
    kGrass{0.52f, 0.68f, 0.36f, 1}, kGlow{1, 0.85f, 0.5f, 1};
constexpr Color kRoofs[] = {
    {0.78f, 0.36f, 0.28f, 1}, {0.30f, 0.50f, 0.68f, 1}, {0.42f, 0.58f, 0.44f, 1}, {0.72f, 0.55f, 0.30f, 1}};

// The calls of Pick share one generator, so adding, removing or reordering one changes whatever is
// picked after it in the same house.
class Builder {
public:
    explicit Builder(int seed) : random_(seed) {}

    std::vector<Solid> House() {
        solids_.clear();
        const Color roof = kRoofs[Pick(0, 3)];
        // A solid's height counts from its bottom, so the parts stack: the base is 0.4 high, the
        // walls stand on it and are 3 high, and the roof starts at 3.4.
        Put("Cube", {0, 0, 0}, {8, 0.4f, 8}, kDark, 0.1f);
        Put("Cube", {0, 0.4f, 0}, {6, 3, 5}, kStone, 0.15f);
        Put("Roof", {0, 3.4f, 0}, {6.6f, 2.2f, 5.6f}, roof);
        // Six windows, three on each long wall. The walls are 5 deep and end at 2.5, so 2.52 lets
        // the frames stand out a little.
        for (const float x : {-2.f, 0.f, 2.f})
            for (const float z : {-2.52f, 2.52f}) {
                Put("Cube", {x, 1.2f, z}, {0.9f, 1.1f, 0.1f}, kWood);
                // The pane is smaller than its frame and 1% further out, at 2.545 instead of 2.52.
                // Otherwise the frame, which is just as thick, would share its front face.
                Put("Cube", {x, 1.3f, z * 1.01f}, {0.7f, 0.9f, 0.1f}, kGlow).glow = 0.9f;
            }
        const int towers = Pick(1, 3);
        for (int i = 0; i < towers; ++i) {
            // Up to three corners are taken: tower 0 at (-2.8, -2.6), tower 1 at (2.8, -2.6) and
            // tower 2 at (-2.8, 2.6).
            const Vector3 at(i == 1 ? 2.8f : -2.8f, 0.4f, i == 2 ? 2.6f : -2.6f);
            const float height = static_cast<float>(Pick(4, 7));
            Put("Cylinder", at, {1.8f, height, 1.8f}, kStone);
            Put("Cone", at + Vector3(0, height, 0), {2.3f, 1.8f, 2.3f}, roof);
            Put("Sphere", at + Vector3(0, height + 1.9f, 0), Vector3(0.3f), kGlow);
            // Windows start 1, 2.2 and 3.4 above the tower's foot. The highest ends at 3.9, which
            // still fits the lowest tower of 4.
            for (int window = 0; window < 3; ++window)
                Put("Cube", at + Vector3(0, 1 + window * 1.2f, -0.9f), {0.3f, 0.5f, 0.1f}, kDark);
        }
        // Odd numbers go to one side of the house and even ones to the other. Each third one is a
        // dome, the rest are crates.
        for (int i = Pick(2, 10); i > 0; --i) {
            const Vector3 at(static_cast<float>(Pick(-35, 35)) * 0.1f, 0.4f, i % 2 ? -3.6f : 3.6f);
            if (i % 3)
                Put("Cube", at, Vector3(0.6f), kWood, 0.05f);
            else
                Put("Dome", at, {1, 1, 1}, kGrass);
        }
        return solids_;
    }

private:
    // Both ends are included, so Pick(0, 3) can reach each of the four roofs.
    int Pick(int least, int most) { return std::uniform_int_distribution(least, most)(random_); }
    // The reference points into the vector and holds only until the next Put, which may move the
    // solids. Use it at once, as the glowing panes do.
    Solid& Put(const char* shape, Vector3 position, Vector3 size, Color color, float bevel = 0) {
        Solid solid;
        solid.shape = shape;
        solid.position = position;
        solid.size = size;
        solid.color = color;
        solid.bevel = bevel;
        return solids_.emplace_back(solid);
    }

    std::mt19937 random_;
    std::vector<Solid> solids_;
};

}  // namespace

City::City() {
    Solid plain;
    plain.size = {300, 1, 300};
    // One unit thick with its bottom at -1, so the top of the ground is at 0, where the houses
    // stand.
    plain.position = {0, -1, 0};
    plain.color = kGrass;
    const auto ground = SceneObject::Create("Ground")->AddComponent<MeshRenderer>();
    ground->SetSolids({plain});
    ground->castsShadow = false;
    for (int i = 0; i < kRows * kColumns; ++i) {
        const auto house = SceneObject::Create("House")->AddComponent<MeshRenderer>();
        house->SetSolids(Builder(i).House());
        // Centres the grid on the origin, 11 units from house to house: x runs from -49.5 to 49.5
        // and z from -27.5 to 27.5.
        house->Owner().SetPosition(
            {(i % kColumns - (kColumns - 1) / 2.f) * 11.f, 0, (i / kColumns - (kRows - 1) / 2.f) * 11.f});
        house->Owner().SetAngles({0, static_cast<float>(i * 90 % 360), 0});
    }
    camera = SceneObject::Create("Camera");
    camera->SetTag("MainCamera");
    const auto lens = camera->AddComponent<Camera>();
    lens->fieldOfView = 35;
    camera->SetPosition({0, 52, -62});
    camera->SetAngles({42, 0, 0});
    Environment::Current().hasFog = true;
}

void City::AddHud() {
    const auto canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    // The anchor is also the pivot, so a position is the distance from that edge or corner of the
    // parent, and the size isn't stretched with it.
    const auto place = [](const Handle<SceneObject>& object, Vector2 anchor, Vector2 position, Vector2 size) {
        object->Rect()->SetAnchors(anchor, anchor);
        object->Rect()->SetPivot(anchor);
        object->Rect()->SetSize(size);
        object->Rect()->SetAnchoredPosition(position);
    };
    const auto addPanel = [&](Vector2 anchor, Vector2 position, Vector2 size, const std::string& words) {
        const auto panel = SceneObject::Create("Panel", canvas);
        panel->AddComponent<RoundedPanel>()->SetColor({0.1f, 0.14f, 0.2f, 0.8f});
        place(panel, anchor, position, size);
        const auto icon = SceneObject::Create("Icon", panel);
        icon->AddComponent<Image>()->SetColor({0.95f, 0.75f, 0.35f, 1});
        // A square with a margin of 12 on three sides: in a panel 56 high it is 32 wide. The text
        // then starts at 12 + 32 + 12 = 56, the height of the panel.
        place(icon, {0, 0.5f}, {12, 0}, Vector2(size.y - 24));
        const auto text = SceneObject::Create("Text", panel);
        text->AddComponent<Text>()->SetText(words);
        place(text, {0, 0.5f}, {size.y, 0}, {size.x - size.y, 32});
    };
    for (int i = 0; i < 6; ++i)
        addPanel({0, 1}, {20.f + static_cast<float>(i) * 230, -20}, {220, 56}, fmt::format("{},000", 12 + i * 7));
    // Eight panels centred on the lower edge, from -4 * 190 + 95 = -665 to 665.
    for (int i = 0; i < 8; ++i) addPanel({0.5f, 0}, {static_cast<float>(i - 4) * 190 + 95, 20}, {180, 110}, "Alliance");
    for (int i = 0; i < 5; ++i)
        addPanel({1, 0.5f}, {-20, static_cast<float>(i - 2) * 90}, {260, 80}, "Build the Barracks");
    addPanel({0, 0}, {20, 160}, {520, 200}, "A marches to (512, 77)");
}

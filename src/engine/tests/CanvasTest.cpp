/*
 * Builds canvases of simple squares and checks which graphics a touch finds and what ends up in
 * the output for drawing. Add places a Builder of 100 by 100 around a point, At joins the names of
 * the graphics hit there with the topmost first, and Draw runs one frame and returns the canvas's
 * output. Builders count their builds and can run a function while being built, which shows when
 * meshes are made again and how the canvas copes with changes in the middle of its work.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/RawImage.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace {

// Counts how often its mesh is built, and can run a function while it is being built.
class Builder : public RawImage {
public:
    void BuildMesh(UIMesh& mesh) override {
        ++built;
        // The function is taken out before it runs, so it runs once, even if it throws or leads to
        // another build.
        if (onBuild) std::exchange(onBuild, nullptr)();
        // Each round adds one square of 4 vertices and 6 indices, so `length` sets the size of the
        // mesh.
        for (int i = 0; i < length; ++i) RawImage::BuildMesh(mesh);
    }
    // A gap at x = 13 shows that the canvas asks the graphic itself and doesn't rely on its
    // rectangle alone.
    bool IsHit(Vector2 screenPoint) const override { return screenPoint.x != 13; }
    int built = 0, length = 1;
    std::function<void()> onBuild;

private:
    BOUND(Builder)
};
BIND(Builder)

class Shift : public MeshModifier {
public:
    // Runs on the mesh that BuildMesh has filled and changes it in place.
    void ChangeMesh(UIMesh& mesh) override {
        for (UIVertex& vertex : mesh.vertices) vertex.position.x += 5;
    }

private:
    BOUND(Shift)
};
BIND(Shift)

class CanvasTest : public testing::Test {
protected:
    CanvasTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1920, 1080);
        canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    }
    // Adds a square of 100 pixels around a point of the screen.
    Handle<Builder> Add(const std::string& name, Vector2 place, Handle<SceneObject> parent = nullptr) {
        // Without a parent, the graphic goes directly below the canvas. The place is a world
        // position, which equals pixels on a canvas that covers the screen.
        const auto graphic = SceneObject::Create(name, parent ? parent : &canvas->Owner())->AddComponent<Builder>();
        graphic->Owner().SetPosition({place, 0});
        return graphic;
    }
    std::string At(Vector2 point) const {
        std::string names;
        for (const auto& graphic : Canvas::GraphicsAt(point)) names += graphic->Name();
        return names;
    }
    // The result refers to the canvas's own output, so a test that keeps it sees the new state
    // after each further Draw.
    const CanvasOutput& Draw() {
        engine.Frame(0.1);
        return canvas->Output();
    }
    static Vector2 Corner(const CanvasOutput& output, size_t vertex) {
        return Vector2(output.vertices[vertex].position);
    }

    Engine engine;
    Handle<Canvas> canvas;
};

TEST_F(CanvasTest, OneUnitOfTheWorldIsOnePixel) {
    struct Case {
        int width, height;
        float scale;
    };
    // The smaller ratio to 1920 by 1080 decides: 2400 by 1080 gives min(1.25, 1) = 1, and 1024 by
    // 768 gives min(0.533, 0.711) = 0.533. The corners in the world follow the pixels whatever the
    // scale is.
    for (const Case& test :
         {Case{1920, 1080, 1}, Case{960, 540, 0.5f}, Case{2400, 1080, 1}, Case{1024, 768, 1024 / 1920.f}}) {
        Screen::SetSize(test.width, test.height);
        EXPECT_NEAR(canvas->ScaleFactor(), test.scale, 1e-5);
        const auto corners = canvas->Owner().Rect()->WorldCorners();
        EXPECT_NEAR(glm::distance(corners[0], Vector3(0)), 0, 1e-3);
        EXPECT_NEAR(glm::distance(corners[2], Vector3(test.width, test.height, 0)), 0, 1e-3);
    }
    canvas->SetMatch(0.5f);
    // A match of 0.5 takes the geometric mean of both ratios, about 0.616.
    EXPECT_NEAR(canvas->ScaleFactor(), std::sqrt(1024 / 1920.f * 768 / 1080.f), 1e-5);
}

TEST_F(CanvasTest, ATouchFindsWhatLiesOnTop) {
    // "a" covers x from 50 to 150, "b" 70 to 170 and its child "c" 110 to 210, so 130 hits all
    // three and 60 only "a". Children lie above their parents, later siblings above earlier ones.
    const auto below = Add("a", {100, 100}), above = Add("b", {120, 100});
    Add("c", {60, 0}, &above->Owner())->Owner().SetPosition({160, 100, 0});
    EXPECT_EQ(At({130, 100}), "cba");
    EXPECT_EQ(At({60, 100}), "a");
    EXPECT_EQ(At({400, 400}), "");
    below->Owner().SetLastSibling();
    EXPECT_EQ(At({130, 100}), "acb");
    below->SetCatchesTouches(false);
    EXPECT_EQ(At({130, 100}), "cb");
    // Takes the child "c" along, and "a" already lets touches through, so nothing is left.
    above->Owner().SetActive(false);
    EXPECT_EQ(At({130, 100}), "");
    Add("d", {20, 20});
    EXPECT_EQ(At({13, 20}), "");  // Builder::IsHit refuses touches at x = 13
    EXPECT_EQ(At({14, 20}), "d");
}

TEST_F(CanvasTest, TouchesReachTurnedAndMirroredGraphics) {
    const auto graphic = Add("a", {500, 500});
    // The pivot on the left edge makes the square reach from 500 to 600. Turned by 180 degrees
    // around y, it covers 400 to 500 and is still touchable from behind, with 410 lying 90 along
    // its own x axis.
    graphic->GetRect().SetPivot({0, 0.5f});
    graphic->Owner().SetPosition({500, 500, -40});
    EXPECT_EQ(At({590, 500}), "a");
    graphic->Owner().SetAngles({0, 180, 0});
    EXPECT_EQ(At({590, 500}), "");
    EXPECT_EQ(At({410, 500}), "a");
    EXPECT_NEAR(graphic->GetRect().ScreenToLocal({410, 500})->x, 90, 1e-3);
    // Seen exactly from the side, the plane has no single point below the finger, so the
    // conversion yields nothing.
    graphic->Owner().SetAngles({0, 90, 0});
    EXPECT_FALSE(graphic->GetRect().ScreenToLocal({500, 500}));
    // With a scale of zero, the position can't be converted back either; this must count as a
    // miss.
    graphic->Owner().SetLocalScale(Vector3(0));
    EXPECT_EQ(At({500, 500}), "");
}

TEST_F(CanvasTest, MasksGroupsAndCanvasesStopTouches) {
    // The window ends at x = 250 while the cell reaches from 190 to 290. So 270 touches only the
    // part of the cell that the mask cuts off, and 230 touches both.
    const auto window = Add("w", {200, 200}), cell = Add("c", {240, 200}, &window->Owner());
    cell->Owner().SetPosition({240, 200, 0});
    EXPECT_EQ(At({270, 200}), "c");
    window->Owner().AddComponent<RectMask>();
    EXPECT_EQ(At({270, 200}), "");
    EXPECT_EQ(At({230, 200}), "cw");

    const auto group = window->Owner().AddComponent<CanvasGroup>();
    group->SetCatchesTouches(false);
    EXPECT_EQ(At({230, 200}), "");
    const auto own = cell->Owner().AddComponent<CanvasGroup>();
    // Frees the cell from the settings of the window's group, for touches as well as for being
    // interactable.
    own->SetIgnoresParents(true);
    EXPECT_EQ(At({230, 200}), "c");
    group->SetInteractable(false);
    EXPECT_TRUE(CanvasGroup::IsInteractable(cell->Owner()));
    own->SetIgnoresParents(false);
    EXPECT_FALSE(CanvasGroup::IsInteractable(cell->Owner()));
    group->SetCatchesTouches(true);

    // The cell now belongs to its own canvas, whose switch affects the cell but not the window.
    // While that canvas is disabled, the cell isn't handed back to the outer one.
    const auto inner = cell->Owner().AddComponent<Canvas>();
    inner->SetCatchesTouches(false);
    EXPECT_EQ(At({230, 200}), "w");
    inner->SetCatchesTouches(true);
    EXPECT_EQ(inner->OwnGraphicsAt({230, 200}).size(), 1u);
    inner->SetEnabled(false);
    EXPECT_EQ(At({230, 200}), "w");
}

TEST_F(CanvasTest, CanvasesWithAHigherOrderLieAbove) {
    const auto second = SceneObject::Create("Second")->AddComponent<Canvas>();
    const auto low = Add("a", {100, 100});
    Add("b", {100, 100}, &second->Owner());
    const auto inner = Add("c", {100, 100}, &low->Owner())->Owner().AddComponent<Canvas>();
    inner->Owner().SetPosition({100, 100, 0});
    // With equal orders, the later root canvas lies above the first, and an inner canvas above the
    // one around it. An order of 5 then lifts "c" over "b", and 9 puts "b" on top again.
    EXPECT_EQ(At({100, 100}), "bca");
    inner->SetOrder(5);
    EXPECT_EQ(At({100, 100}), "cba");
    second->SetOrder(9);
    EXPECT_EQ(At({100, 100}), "bca");
    engine.Frame(0.1);
    // Six indices are one square: the outer canvas draws "a" but leaves "c" to the inner canvas.
    EXPECT_EQ(canvas->Output().indices.size(), 6u);
    EXPECT_EQ(inner->Output().indices.size(), 6u);

    // A CanvasGroup around the inner canvas fades that canvas.
    low->Owner().AddComponent<CanvasGroup>()->SetAlpha(0.5f);
    engine.Frame(0.1);
    EXPECT_EQ(inner->Output().vertices[0].color.a, 0.5f);
}

TEST_F(CanvasTest, GraphicsOfOneTextureAreDrawnTogetherUnlessTheyWouldChangePlaces) {
    const auto paper = MakeRef<Texture>(4, 4), ink = MakeRef<Texture>(4, 4);
    std::vector<Handle<Builder>> words;
    for (int row = 0; row < 6; ++row) {
        // Rows are 140 apart and squares 100 high, so no word touches another row's card. All
        // cards can therefore be drawn first and all words after them, 6 * 6 = 36 indices.
        const Vector2 place(300, 150 + 140 * row);
        Add("card", place)->SetTexture(paper);
        words.push_back(Add("word", place));
        words.back()->SetTexture(ink);
    }
    const auto& output = Draw();
    ASSERT_EQ(output.batches.size(), 2u);
    EXPECT_EQ(output.batches[0].texture, paper);
    EXPECT_EQ(output.batches[1].indexCount, 36u);

    // Moves the first word to the second card, which is drawn later and covers it.
    words[0]->Owner().SetPosition({300, 290, 0});
    Draw();
    // The first word now has to come before the second card but after its own, which splits both
    // textures: cards, word, cards, words.
    ASSERT_EQ(output.batches.size(), 4u);
    EXPECT_EQ(output.batches[2].texture, paper);

    const auto gray = MakeRef<Material>("UIGray");
    for (const auto& word : words) word->SetMaterial(gray);
    Draw();
    // A material of its own splits batches like a texture does; the last batch holds words, and
    // setting null returns it to no material.
    EXPECT_EQ(output.batches.back().material, gray);
    for (const auto& word : words) word->SetMaterial(nullptr);
    Draw();
    EXPECT_EQ(output.batches.back().material, nullptr);
}

TEST_F(CanvasTest, OnlyWhatHasChangedIsBuiltAgain) {
    const auto a = Add("a", {100, 100}), b = Add("b", {300, 100}), c = Add("c", {500, 100});
    a->length = 3;
    a->MeshChanged();
    const auto& output = Draw();
    const auto builds = [&] { return std::array{a->built, b->built, c->built}; };
    const auto still = builds();
    uint32_t version = output.version;
    Draw();
    // A frame without changes builds nothing and keeps the version, by which a device copy can
    // tell that its content is still current.
    EXPECT_EQ(builds(), still);
    EXPECT_EQ(output.version, version);

    a->length = 5;  // the mesh still fits into its place in the buffer
    a->MeshChanged();
    Draw();
    EXPECT_EQ(builds(), (std::array{still[0] + 1, still[1], still[2]}));
    // Five squares of "a" and one each of "b" and "c".
    EXPECT_EQ(output.indices.size(), 7 * 6u);
    a->length = 500;  // the mesh needs more room, so everything after it in the buffer has to move
    a->MeshChanged();
    Draw();
    EXPECT_EQ(output.indices.size(), 502 * 6u);
    // The last index belongs to "c" around (500, 100), so its lower left corner shows that indices
    // still point to the right vertices after the move.
    EXPECT_EQ(Corner(output, output.indices.back()), Vector2(450, 50));

    // Moving, tinting or fading a graphic doesn't rebuild the meshes.
    const auto before = builds();
    b->Owner().SetPosition({350, 100, 0});
    c->SetTint({1, 0, 0, 0.5f});
    const auto group = canvas->Owner().AddComponent<CanvasGroup>();
    group->SetAlpha(0.5f);
    Draw();
    EXPECT_EQ(builds(), before);
    const UIVertex& last = output.vertices[output.indices.back()];
    // The alpha of the tint and that of the group multiply: 0.5 * 0.5 = 0.25.
    EXPECT_EQ(last.color, (Color{1, 0, 0, 0.25f}));
    // A new size, unlike a new position, changes the mesh, but only that of "b".
    b->GetRect().SetWidth(10);
    Draw();
    EXPECT_EQ(b->built, before[1] + 1);
    // What is completely transparent isn't drawn at all.
    group->SetAlpha(0);
    Draw();
    EXPECT_TRUE(output.batches.empty());
}

TEST_F(CanvasTest, WhatIsGoneIsNoLongerDrawn) {
    const auto a = Add("a", {100, 100});
    EXPECT_EQ(Draw().batches.size(), 1u);
    a->Owner().DestroyNow();
    EXPECT_TRUE(Draw().batches.empty());
    const auto b = Add("b", {100, 100}), c = Add("c", {300, 100});
    // A graphic may remove others, and add some, while it is built.
    b->onBuild = [&] {
        c->Owner().DestroyNow();
        Add("d", {500, 100});
    };
    // Two squares: "b" and the new "d", which is built in the same frame, while "c" is gone.
    EXPECT_EQ(Draw().indices.size(), 12u);
    // A failing build must not stop the frame: "b" drops out and "d" is still drawn.
    b->onBuild = [] { throw std::runtime_error("no picture"); };
    b->MeshChanged();
    EXPECT_EQ(Draw().indices.size(), 6u);
}

TEST_F(CanvasTest, ModifiersChangeTheFinishedMesh) {
    const auto a = Add("a", {100, 100});
    const auto shift = a->Owner().AddComponent<Shift>();
    const auto& output = Draw();
    // The left edge at 100 - 50, moved by 5. Disabling the modifier is enough to get the mesh
    // built again without it.
    EXPECT_EQ(Corner(output, 0), Vector2(55, 50));
    shift->SetEnabled(false);
    Draw();
    EXPECT_EQ(Corner(output, 0), Vector2(50, 50));
}

TEST_F(CanvasTest, MasksCutOffWhatLiesOutside) {
    const auto frame = Add("frame", {200, 200}), near = Add("near", {0, 0}, &frame->Owner()),
               far = Add("far", {0, 0}, &frame->Owner());
    near->Owner().SetPosition({240, 200, 0});
    far->Owner().SetPosition({400, 200, 0});
    const auto rectMask = frame->Owner().AddComponent<RectMask>();
    const auto& output = Draw();
    ASSERT_EQ(output.batches.size(), 2u);
    // The rectangle cuts off the children, not the frame itself. "far" starts at x = 350, beyond
    // the clip's end at 250, so only the 6 indices of "near" remain.
    EXPECT_FALSE(output.batches[0].isClipped);
    EXPECT_EQ(output.batches[1].clip, (Rect{150, 150, 100, 100}));
    EXPECT_EQ(output.batches[1].indexCount, 6u);

    rectMask->DestroyNow();
    const auto mask = frame->Owner().AddComponent<Mask>();
    const auto steps = [&] {
        std::vector<std::pair<MaskStep, int>> result;
        for (const CanvasBatch& batch : Draw().batches) result.emplace_back(batch.maskStep, batch.maskDepth);
        return result;
    };
    // The children are drawn at depth 1 between entering and leaving the mask. A visible frame
    // adds an ordinary batch at depth 0 in front, which SetShowsGraphic(false) removes.
    const std::vector<std::pair<MaskStep, int>> hidden{{MaskStep::Enter, 0}, {MaskStep::None, 1}, {MaskStep::Leave, 1}};
    auto shown = hidden;
    shown.insert(shown.begin(), {MaskStep::None, 0});
    EXPECT_EQ(steps(), shown);
    mask->SetShowsGraphic(false);
    EXPECT_EQ(steps(), hidden);
}

TEST_F(CanvasTest, ACanvasInTheWorldIsSeenByTheMainCamera) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->Owner().SetTag("MainCamera");
    camera->Owner().SetPosition({0, 0, -10});
    const auto unit = SceneObject::Create("unit"), holder = SceneObject::Create("bar", unit);
    const auto bar = holder->AddComponent<Canvas>();
    bar->SetMode(Canvas::Mode::World);
    // Makes the square of 100 units one world unit wide, in the middle of the view from 10 away.
    // The output keeps the canvas's own units, hence a corner at -50.
    holder->SetLocalScale(Vector3(0.01f));
    const auto graphic = SceneObject::Create("a", holder)->AddComponent<Builder>();
    engine.Frame(0.1);
    EXPECT_EQ(At({960, 540}), "a");
    EXPECT_EQ(Corner(bar->Output(), 0), Vector2(-50, -50));

    // When the unit below the canvas moves, no mesh has to be built or written again.
    const uint32_t version = bar->Output().version;
    unit->SetPosition({3, 0, 0});
    engine.Frame(0.1);
    // The vertices don't depend on where the canvas stands, so an unchanged version spares writing
    // them again, while touches must follow the move at once.
    EXPECT_EQ(bar->Output().version, version);
    EXPECT_EQ(At({960, 540}), "");
    const Vector2 middle = graphic->GetRect().LocalToScreen({0, 0});
    EXPECT_NEAR(middle.x, camera->WorldToScreen({3, 0, 0}).x, 1e-2);
    EXPECT_EQ(At(middle), "a");
}

TEST_F(CanvasTest, ACanvasBeforeACameraFillsItsView) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->Owner().SetPosition({5, 6, 7});
    camera->Owner().SetAngles({20, 50, 0});
    const auto corner = Add("a", {0, 0});
    // Fixed to the upper right corner of the canvas, the square covers x from 1820 to 1920 and y
    // from 980 to 1080, so 1915 hits and 1815 misses. The turned camera shows that the canvas
    // follows its view.
    corner->GetRect().SetAnchors({1, 1}, {1, 1});
    corner->GetRect().SetAnchoredPosition({-50, -50});
    canvas->SetMode(Canvas::Mode::Camera);
    canvas->SetCamera(camera, 20);
    engine.Frame(0.1);
    EXPECT_EQ(At({1915, 1075}), "a");
    EXPECT_EQ(At({1815, 1075}), "");
    camera->Owner().DestroyNow();  // without its camera, the canvas covers the screen again
    engine.Frame(0.1);
    EXPECT_EQ(At({1915, 1075}), "a");
}

TEST_F(CanvasTest, BoundsCountActivePartsOnly) {
    const auto a = Add("a", {500, 500}), b = Add("b", {0, 0}, &a->Owner());
    b->Owner().SetPosition({600, 500, 0});
    // In the coordinates of "a", whose origin is its middle, "a" spans -50 to 50 and the child 50
    // to 150, together 200 wide.
    EXPECT_EQ(a->GetRect().BoundsIn(a->GetRect()), (Rect{-50, -50, 200, 100}));
    b->Owner().SetActive(false);
    // Only "a" counts now, measured from the middle of the canvas at (960, 540): 450 - 960 = -510
    // and 450 - 540 = -90.
    EXPECT_EQ(a->GetRect().BoundsIn(*canvas->Owner().Rect()), (Rect{-510, -90, 100, 100}));
}

}  // namespace

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/AspectFitter.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/GridLayout.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LineLayout.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/device/Screen.h"

namespace {

// Behaves like a text in a layout: the narrower it is, the more height it asks for.
class Paragraph : public Graphic {
public:
    void BuildMesh(UIMesh&) override {}
    Vector2 PreferredSize() override { return {area / 10, area / std::max(GetRect().Width(), 1.0f)}; }
    float area = 10000;

private:
    BOUND(Paragraph)
};
BIND(Paragraph)

class Witness : public Component, public LayoutListener {
public:
    void OnBeforeLayout() override { before = GetComponent<UIRect>()->Width(); }
    void OnAfterLayout() override { after = GetComponent<UIRect>()->Width(); }
    float before = -1, after = -1;

private:
    BOUND(Witness)
};
BIND(Witness)

class LayoutTest : public testing::Test {
protected:
    LayoutTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1920, 1080);
        canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        box = Add(canvas, {400, 300});
    }
    Handle<UIRect> Add(Handle<SceneObject> parent, Vector2 size) {
        const auto rect = SceneObject::Create("part", parent)->AddComponent<UIRect>();
        rect->SetSize(size);
        return rect;
    }
    Handle<UIRect> AddToBox(Vector2 size) { return Add(&box->Owner(), size); }
    Handle<LayoutElement> AddElement(Vector2 min, Vector2 preferred, Vector2 flexible = Vector2(-1)) {
        const auto element = AddToBox({1, 1})->Owner().AddComponent<LayoutElement>();
        element->SetMinSize(min);
        element->SetPreferredSize(preferred);
        element->SetFlexibleSize(flexible);
        return element;
    }
    // Returns the place in the box, from its upper left corner: left, top, width, height.
    Vector4 PlaceOf(const Component& part) const {
        const Rect place = part.Owner().Rect()->BoundsIn(*box), around = box->LocalRect();
        return {place.x - around.x, around.Top() - place.Top(), place.width, place.height};
    }
    void ExpectPlace(const Component& part, Vector4 place) const {
        const Vector4 is = PlaceOf(part);
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(is[i], place[i], 0.01f) << "place is " << is.x << ' ' << is.y << ' ' << is.z << ' ' << is.w;
    }

    Engine engine;
    Handle<SceneObject> canvas;
    Handle<UIRect> box;
};

TEST_F(LayoutTest, ABoxGrowsWithTheLinesInIt) {
    const auto lines = box->Owner().AddComponent<VerticalLayout>();
    lines->SetPadding({10, 20, 5, 15});
    lines->SetSpacing(4);
    lines->SetControlsSize(true, true);
    const auto fitter = box->Owner().AddComponent<SizeFitter>();
    fitter->SetFit(Axis::Horizontal, SizeFitter::Fit::Preferred);
    fitter->SetFit(Axis::Vertical, SizeFitter::Fit::Preferred);
    const auto first = AddElement({0, 0}, {100, 20}), second = AddElement({0, 0}, {60, 30});
    engine.Frame(0.1);
    EXPECT_EQ(box->Size(), Vector2(130, 74));
    ExpectPlace(*first, {10, 5, 100, 20});
    ExpectPlace(*second, {10, 29, 60, 30});

    first->Owner().SetActive(false);
    engine.Frame(0.1);
    EXPECT_EQ(box->Size(), Vector2(90, 50));
    ExpectPlace(*second, {10, 5, 60, 30});
    second->Owner().Destroy();
    engine.Frame(0.1);
    engine.Frame(0.1);
    EXPECT_EQ(box->Size(), Vector2(30, 20));
}

TEST_F(LayoutTest, HeightsFollowTheWidthsOfTheSameLayout) {
    box->Owner().AddComponent<VerticalLayout>()->SetControlsSize(true, true);
    box->Owner().AddComponent<SizeFitter>()->SetFit(Axis::Vertical, SizeFitter::Fit::Preferred);
    const auto paragraph = AddToBox({1, 1})->Owner().AddComponent<Paragraph>();
    Layout::Rebuild(*box);
    ExpectPlace(*paragraph, {0, 0, 400, 25});
    box->SetWidth(200);
    Layout::Rebuild(*box);
    ExpectPlace(*paragraph, {0, 0, 200, 50});
    EXPECT_EQ(box->Height(), 50);
}

TEST_F(LayoutTest, RoomIsSharedOutOrMissing) {
    const auto line = box->Owner().AddComponent<HorizontalLayout>();
    line->SetControlsSize(true, true);
    const auto a = AddElement({50, 10}, {100, 20}), b = AddElement({50, 10}, {100, 20}, {1, 0}),
               c = AddElement({0, 10}, {50, 20}, {2, 1});
    struct Case {
        float width;
        std::array<float, 3> widths;
    };
    for (const Case& test :
         {Case{400, {100, 150, 150}}, Case{250, {100, 100, 50}}, Case{175, {75, 75, 25}}, Case{80, {50, 50, 0}}}) {
        box->SetWidth(test.width);
        engine.Frame(0.1);
        float left = 0;
        ExpectPlace(*a, {left, 0, test.widths[0], 20});
        ExpectPlace(*b, {left += test.widths[0], 0, test.widths[1], 20});
        ExpectPlace(*c, {left += test.widths[1], 0, test.widths[2], 300});
    }
}

TEST_F(LayoutTest, ChildrenThatKeepTheirSizeAreAligned) {
    const auto line = box->Owner().AddComponent<HorizontalLayout>();
    line->SetAlignment(Alignment::LowerRight);
    const auto a = AddToBox({100, 50}), b = AddToBox({60, 80});
    engine.Frame(0.1);
    ExpectPlace(*a, {240, 250, 100, 50});
    ExpectPlace(*b, {340, 220, 60, 80});
    line->SetExpands(true, false);
    line->SetAlignment(Alignment::MiddleCenter);
    engine.Frame(0.1);
    ExpectPlace(*a, {60, 125, 100, 50});  // each child gets half of the surplus and stands in the middle of its room
    ExpectPlace(*b, {280, 110, 60, 80});
}

TEST_F(LayoutTest, CellsFillRowsOrColumns) {
    using Grid = GridLayout;
    const auto grid = box->Owner().AddComponent<Grid>();
    grid->SetCellSize({100, 50});
    grid->SetSpacing({10, 5});
    std::vector<Handle<UIRect>> cells;
    for (int i = 0; i < 5; ++i) cells.push_back(AddToBox({7, 7}));
    struct Case {
        Grid::Constraint constraint;
        int count;
        Grid::Corner corner;
        Axis direction;
        Vector2 second, last, preferred;  // places of the second and the last cell, and the size that the grid asks for
    };
    constexpr auto kAcross = Axis::Horizontal, kDown = Axis::Vertical;
    for (const Case& test :
         {Case{Grid::Constraint::Flexible, 1, Grid::Corner::UpperLeft, kAcross, {110, 0}, {110, 55}, {320, 105}},
          Case{Grid::Constraint::Columns, 2, Grid::Corner::UpperLeft, kAcross, {110, 0}, {0, 110}, {210, 160}},
          Case{Grid::Constraint::Rows, 2, Grid::Corner::UpperLeft, kDown, {0, 55}, {220, 0}, {320, 105}},
          Case{Grid::Constraint::Columns, 2, Grid::Corner::LowerRight, kAcross, {0, 110}, {110, 0}, {210, 160}}}) {
        grid->SetConstraint(test.constraint, test.count);
        grid->SetOrder(test.corner, test.direction);
        engine.Frame(0.1);
        ExpectPlace(*cells[1], {test.second, 100, 50});
        ExpectPlace(*cells[4], {test.last, 100, 50});
        EXPECT_EQ(Layout::PreferredSize(*box, kAcross), test.preferred.x);
        EXPECT_EQ(Layout::PreferredSize(*box, kDown), test.preferred.y);
    }
}

TEST_F(LayoutTest, ChildrenMoveOnlyWhenSomethingHasChanged) {
    const auto line = box->Owner().AddComponent<HorizontalLayout>();
    const auto icon = AddToBox({50, 50}), other = AddToBox({50, 50});
    engine.Frame(0.1);
    const Vector3 home = icon->Owner().LocalPosition();
    icon->Owner().SetLocalPosition({500, 500, 0});  // the game moves the icon away
    engine.Frame(0.1);
    EXPECT_EQ(icon->Owner().LocalPosition().x, 500);

    line->SetEnabled(false);
    other->SetWidth(80);
    other->Owner().SetFirstSibling();
    engine.Frame(0.1);
    EXPECT_EQ(icon->Owner().LocalPosition().x, 500);
    line->SetEnabled(true);
    engine.Frame(0.1);
    EXPECT_EQ(icon->Owner().LocalPosition(), home + Vector3(80, 0, 0));
}

TEST_F(LayoutTest, AFittedChildMovesItsNeighboursInTheSameFrame) {
    box->Owner().AddComponent<VerticalLayout>();
    const auto bubble = AddToBox({100, 10}), next = AddToBox({100, 10});
    bubble->Owner().AddComponent<Paragraph>();
    bubble->Owner().AddComponent<SizeFitter>()->SetFit(Axis::Vertical, SizeFitter::Fit::Preferred);
    engine.Frame(0.1);
    ExpectPlace(*next, {0, 100, 100, 10});
}

TEST_F(LayoutTest, ElementsCanBeLeftAloneAndTheHighestPriorityDecides) {
    box->Owner().AddComponent<VerticalLayout>()->SetControlsSize(true, true);
    const auto element = AddElement({-1, -1}, {-1, 70});
    element->Owner().AddComponent<Paragraph>();
    const auto free = AddElement({10, 10}, {10, 10});
    free->SetLeftAlone(true);
    const Vector3 place = free->Owner().LocalPosition();
    engine.Frame(0.1);
    ExpectPlace(*element, {0, 0, 400, 70});
    EXPECT_EQ(free->Owner().LocalPosition(), place);
}

TEST_F(LayoutTest, PicturesKeepTheirRatio) {
    const auto picture = AddToBox({100, 100});
    const auto fitter = picture->Owner().AddComponent<AspectFitter>();
    fitter->SetRatio(2);
    using Mode = AspectFitter::Mode;
    for (const auto& [mode, place] : {std::pair{Mode::HeightFollowsWidth, Vector4(150, 125, 100, 50)},
                                      std::pair{Mode::InsideParent, Vector4(0, 50, 400, 200)},
                                      std::pair{Mode::CoversParent, Vector4(-100, 0, 600, 300)}}) {
        fitter->SetMode(mode);
        engine.Frame(0.1);
        ExpectPlace(*picture, place);
    }
    box->SetSize({800, 600});
    engine.Frame(0.1);
    ExpectPlace(*picture, {-200, 0, 1200, 600});
}

TEST_F(LayoutTest, ListenersAreCalledOnceAroundTheLayout) {
    box->Owner().AddComponent<SizeFitter>()->SetFit(Axis::Horizontal, SizeFitter::Fit::Preferred);
    box->Owner().AddComponent<Paragraph>();
    const auto witness = box->Owner().AddComponent<Witness>();
    Layout::CallInNext(*witness);
    engine.Frame(0.1);
    EXPECT_EQ(witness->before, 400);
    EXPECT_EQ(witness->after, 1000);
    witness->before = -1;
    engine.Frame(0.1);
    EXPECT_EQ(witness->before, -1);
}

}  // namespace

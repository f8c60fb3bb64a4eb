/*
 * Puts a text component on a canvas and checks what it builds: its mesh, colours, carets,
 * preferred sizes and texture. Changes are only noted when they are made, and the mesh follows in
 * Canvas::UpdateAll or in a frame of the engine, so the tests call one of them before they look at
 * it. The fixture's text has a markup of its own and counts how often its mesh is built, which
 * shows when work is done and when it is saved.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mirror.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/content/Theme.h"
#include "engine/device/Screen.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Shadow.h"

namespace {

// A text with a markup of its own: stars are not drawn.
class StarText : public Text {
public:
    // The filtered copy is renewed here, before a mesh is built, because the base class reads the
    // text to show through ShownText. Characters and carets therefore count without the stars:
    // "*ab*" has the positions 0 to 2.
    void MeshChanged() override {
        Text::MeshChanged();
        shown = GetText();
        std::erase(shown, '*');
    }
    void BuildMesh(UIMesh& mesh) override {
        // Tests compare this count to see that several changes before an update cost a single
        // build.
        ++built;
        Text::BuildMesh(mesh);
    }
    std::string shown;
    int built = 0;

protected:
    const std::string& ShownText() const override { return shown; }

private:
    BOUND(StarText)
};
BIND(StarText)

class TextTest : public testing::Test {
protected:
    TextTest() {
        // The canvas depends on the size of the screen, so the size is set first. At 1920 by 1080,
        // a unit of the canvas is one pixel.
        Screen::SetSize(1920, 1080);
        canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        text = SceneObject::Create("text", canvas)->AddComponent<StarText>();
        text->GetRect().SetSize({300, 100});
        text->SetText("*ab*");
        Canvas::UpdateAll();
        // The first build belongs to the set-up. From here on, the count shows only what a test
        // causes.
        text->built = 0;
    }
    // The size outlives the fixture, and one test halves it.
    ~TextTest() override { Screen::SetSize(1920, 1080); }

    Engine engine;
    Handle<SceneObject> canvas;
    Handle<StarText> text;
};

TEST_F(TextTest, AMirrorMovesATextToTheOtherSideAndLeavesItReadable) {
    text->GetRect().SetAnchoredPosition({400, 0});
    text->SetAlignment(Alignment::MiddleLeft);
    const auto window = SceneObject::Create("window", canvas);
    window->AddComponent<UIRect>();
    window->AddComponent<Mirror>();
    text->Owner().SetParent(window);
    Canvas::UpdateAll();
    // The rectangle is now 400 pixels left of the screen's middle, and the text begins at its right edge.
    const auto caretAt = [&](int position) {
        return text->GetRect().LocalToScreen(text->CaretAt(position).Center()).x;
    };
    // The middle of the screen is at 960, the mirrored rectangle lies 400 to the left of it, and
    // its right edge is half of its width of 300 further right: 710. The text ends there, although
    // its own alignment is to the left.
    EXPECT_NEAR(caretAt(2), 960 - 400 + 150, 2);
    EXPECT_LT(caretAt(0), caretAt(1));
    EXPECT_LT(caretAt(1), caretAt(2));
    EXPECT_EQ(text->PositionAt(text->CaretAt(1).Center()), 1);
    // Its letters are drawn where the carets are, and from the left to the right.
    const CanvasOutput& output = canvas->GetComponent<Canvas>()->Output();
    EXPECT_NEAR(output.vertices[0].position.x, caretAt(0), 6);
    // Vertex 4 is the first corner of the second letter. It would lie left of vertex 0 if the
    // letters themselves were mirrored.
    EXPECT_LT(output.vertices[0].position.x, output.vertices[4].position.x);
}

TEST_F(TextTest, AMarkupOfItsOwnIsReadWhenATemplateHasFilledIt) {
    const auto filled =
        Template::Parse("<StarText text='*a'/>", "a.xml")->Instantiate(canvas)->GetComponent<StarText>();
    Canvas::UpdateAll();
    // One quad, for the "a". Eight vertices would mean that the star was drawn because the text
    // was filled in without MeshChanged.
    EXPECT_EQ(filled->BuiltMesh().vertices.size(), 4);
}

// Setting the value that is already there must not mark the text as changed.
TEST_F(TextTest, OnlyAChangeCostsAnything) {
    EXPECT_EQ(text->BuiltMesh().vertices.size(), 2 * 4);
    text->SetText("*ab*");
    text->SetFontSize(text->GetFontSize());
    Canvas::UpdateAll();
    EXPECT_EQ(text->built, 0);
    text->SetText("*abc*");
    Canvas::UpdateAll();
    EXPECT_EQ(text->built, 1);
    EXPECT_EQ(text->BuiltMesh().vertices.size(), 3 * 4);
}

// Pure red and green are replaced by the theme's readable tones and keep their alpha. Other
// colours that are too dim are made brighter, while yellow and the very dark ink stay as they are.
TEST_F(TextTest, StrongColorsAreShownSoThatTheyCanBeRead) {
    const auto shown = [&](const char* content, Color color) {
        text->SetText(content);
        text->SetColor(color);
        Canvas::UpdateAll();
        return text->BuiltMesh().vertices.at(0).color;
    };
    Theme::Current().Read("<theme><colors red='#FF9988' green='#88FF99'/></theme>", "readable.xml");
    const Color red = Theme::Current().ReadColor("red"), green = Theme::Current().ReadColor("green");
    EXPECT_EQ(shown("a", {1, 0, 0, 0.5f}), red.WithAlpha(0.5f));
    EXPECT_EQ(shown("a", {0, 1, 0, 1}), green);
    EXPECT_EQ(shown("a", {1, 1, 0, 1}), (Color{1, 1, 0, 1}));
    const Color violet = shown("a", {0.65f, 0.39f, 0.71f, 1}), ink(0.04f, 0.06f, 0.1f, 1);
    // Equal ratios between the channels mean the same hue, here about 1.67 for red to green.
    EXPECT_NEAR(violet.r / violet.g, 0.65f / 0.39f, 0.01f) << "it shines more, and is as violet as before";
    EXPECT_GT(violet.r, 0.8f);
    EXPECT_EQ(shown("a", ink), ink);
    const Color danger(0.88f, 0.38f, 0.31f, 1);
    EXPECT_GT(shown("a", danger).r, danger.r);
    // Large letters can be read in a dimmer colour, so the same tone now stays unchanged.
    text->SetFontSize(100);
    EXPECT_EQ(shown("a", danger), danger);
}

TEST_F(TextTest, ItIsDarkOnALightPanel) {
    // The mark is created in the card before the text is moved there. It is thus drawn above the
    // card's panel and below the text.
    const auto card = SceneObject::Create("card", canvas), mark = SceneObject::Create("mark", card);
    const auto addPanel = [&](const Handle<SceneObject>& object, Color color) {
        const auto panel = object->AddComponent<RoundedPanel>();
        panel->SetColor(color);
        panel->GetRect().SetSize({400, 200});
        return panel;
    };
    const auto panel = addPanel(card, {0.9f, 0.9f, 1, 1});
    addPanel(mark, {0.1f, 0.4f, 0.6f, 1});
    mark->SetActive(false);
    text->Owner().SetParent(card);
    text->SetText("white");
    const auto isDark = [&] {
        Canvas::UpdateAll();
        // Green stands for the brightness as a whole: the text's own light colour lies above 0.4,
        // and the dark one that replaces it lies below.
        return text->BuiltMesh().vertices.at(0).color.g < 0.4f;
    };
    EXPECT_TRUE(isDark());
    mark->SetActive(true);
    EXPECT_FALSE(isDark()) << "a dark mark covers the panel";
    mark->SetActive(false);
    EXPECT_TRUE(isDark());
    for (const char* emoji : {"😍", "❤️"}) {
        text->SetText(emoji);
        EXPECT_FALSE(isDark()) << "an emoji keeps its own colours";
    }
    text->SetText("white");
    panel->SetColor({0.1f, 0.2f, 0.3f, 1});
    EXPECT_FALSE(isDark());
}

// The mesh is measured in units of the canvas and the layout in pixels. On half the screen, the
// letters have half the pixels but nearly the same height in units. The tolerance of 2 units is
// one pixel there.
TEST_F(TextTest, ItIsDrawnForTheSizeOnTheScreen) {
    const auto heightOf = [&](const UIVertex* corners) { return corners[0].position.y - corners[2].position.y; };
    const float units = heightOf(text->BuiltMesh().vertices.data());
    const float pixels = heightOf(text->Layout().Quads().data());
    EXPECT_FLOAT_EQ(units, pixels);
    Screen::SetSize(960, 540);
    Canvas::UpdateAll();
    EXPECT_EQ(text->built, 1);
    EXPECT_NEAR(heightOf(text->BuiltMesh().vertices.data()), units, 2);
    EXPECT_NEAR(heightOf(text->Layout().Quads().data()), pixels / 2, 1);
}

TEST_F(TextTest, ItStandsOnWholePixelsWhereverItIs) {
    // The fractions would put the corners between pixels and blur the letters, so they have to be
    // rounded away in the canvas's output.
    text->GetRect().SetAnchoredPosition({10.3f, -7.6f});
    Canvas::UpdateAll();
    for (const UIVertex& vertex : canvas->GetComponent<Canvas>()->Output().vertices) {
        EXPECT_NEAR(vertex.position.x, std::round(vertex.position.x), 0.01);
        EXPECT_NEAR(vertex.position.y, std::round(vertex.position.y), 0.01);
    }
}

TEST_F(TextTest, LayoutsGetTheSizeThatItNeeds) {
    UIRect& rect = text->GetRect();
    text->SetText("some words that are broken into lines");
    // The height is asked for while the rectangle is still 300 wide and the text needs two lines.
    // After SetWidth below it needs only one.
    const float width = Layout::PreferredSize(rect, Axis::Horizontal),
                line = Layout::PreferredSize(rect, Axis::Vertical);
    EXPECT_GT(width, 300);
    rect.SetWidth(width);
    const float oneLine = Layout::PreferredSize(rect, Axis::Vertical);
    EXPECT_NEAR(line, oneLine * 2, 1);
}

TEST_F(TextTest, ABestFitWithoutALimitOnlyMakesItSmaller) {
    text->SetBestFit(true);
    // An upper limit of 0 means that none is set, and the font size of the text takes its place.
    // In a large room the text therefore doesn't grow.
    text->SetFitRange(10, 0);
    EXPECT_EQ(text->Layout().FontSize(), text->GetFontSize());
    text->GetRect().SetSize({20, 100});
    text->SetText("word");
    EXPECT_LT(text->Layout().FontSize(), text->GetFontSize());
}

TEST_F(TextTest, TextsMoveToANewPictureOfTheCharacters) {
    std::string chinese;
    // Writes the three UTF-8 bytes of U+4E00 + i. For i = 70 the last two are 0xB9 and 0x86, which
    // gives U+4E46.
    for (int i = 0; i < 100; ++i) chinese += fmt::format("{}{}{}", '\xE4', char(0xB8 + i / 64), char(0x80 + i % 64));
    const auto large = SceneObject::Create("large", canvas)->AddComponent<Text>();
    large->SetFontSize(150);
    large->SetText(chinese);
    engine.Frame();
    // In the first frame the large text makes the atlas grow, while the small one still shows its
    // former texture. It catches up in the next frame.
    EXPECT_NE(text->GetTexture(), GlyphAtlas::Get().GetTexture());
    engine.Frame();
    EXPECT_EQ(text->GetTexture(), GlyphAtlas::Get().GetTexture());
    EXPECT_EQ(large->GetTexture(), GlyphAtlas::Get().GetTexture());
}

TEST_F(TextTest, AShadowLiesBelowAndLeavesTheCharactersInTheirPlaces) {
    // A copy and not a reference, because the text's mesh is built anew once the shadow is added.
    const auto plain = text->BuiltMesh();
    text->Owner().AddComponent<Shadow>()->Set({0, 0, 0, 0.5f}, {2, -3});
    Canvas::UpdateAll();
    const UIMesh& mesh = text->BuiltMesh();
    ASSERT_EQ(mesh.vertices.size(), plain.vertices.size() * 2);
    EXPECT_EQ(mesh.vertices[0].position, plain.vertices[0].position);
    // The shadow's vertices stand behind those of the text, but its indices come first. It is
    // therefore drawn first and lies below, while the vertices of the characters keep their
    // numbers.
    const UIVertex& lowest = mesh.vertices[mesh.indices[0]];
    EXPECT_EQ(lowest.position, plain.vertices[0].position + Vector3(2, -3, 0));
    EXPECT_EQ(lowest.color, (Color{0, 0, 0, 0.5f}));
    EXPECT_EQ(mesh.indices.back(), plain.indices.back());
}

}  // namespace

/*
 * Draws small scenes in a real window and checks single pixels, or counts the frames in which
 * something has to be drawn again. The fixture opens a window of 200 by 100 pixels in which the
 * world point (x, y) appears at pixel (100 + x, 50 + y). A typical test builds objects, calls
 * Draw, which runs one engine frame and keeps its picture, and then asks ColorAt.
 * ScreenChangesTest runs frames through CountDue instead and asks a ScreenChanges after each. The
 * quality level, the shader globals and the log sink outlast a test, so they are set again in
 * SetUp or by the test that changed them.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/RawImage.h"
#include "engine/content/ModelPicture.h"
#include "engine/content/Scenes.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/ScreenChanges.h"
#include "engine/render/Window.h"

namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

// Draws small scenes and looks at single pixels, which it names by their strongest colour.
class DrawingTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::SetManual(1000);
        Quality::SetLevel(1);
        // After a skip in SetUp, GoogleTest doesn't run the body of the test, so no test meets the
        // camera unset.
        if (!Window::Current().Open("test", 200, 100)) GTEST_SKIP() << "there is no graphics device";
        camera = SceneObject::Create("camera")->AddComponent<Camera>();
        camera->Owner().SetTag("MainCamera");
        // The camera looks towards greater z, so of two boxes the one with the smaller z is
        // nearer.
        camera->Owner().SetPosition({0, 0, -100});
        camera->clear = Camera::Clear::Color;
        camera->background = Color{0, 0, 0, 1};
        camera->isOrthographic = true;
        camera->orthographicSize = 50;  // one unit is one pixel; the origin is in the middle
    }

    Handle<MeshRenderer> AddBox(Color color, Vector3 position, Vector3 size) {
        Solid solid;
        solid.color = color;
        solid.size = size;
        // A solid stands on its position. Moved down by half its height, it has its middle at the
        // object's position: a height of 40 reaches from -20 to 20.
        solid.position = {0, -size.y / 2, 0};
        solid.glow = 1;
        const auto box = SceneObject::Create("box")->AddComponent<MeshRenderer>();
        box->SetSolids({solid});
        box->Owner().SetPosition(position);
        return box;
    }
    static Handle<SceneObject> Put(Handle<SceneObject> object, const Rect& place) {
        // With anchors and pivot in the lower left corner, x and y of the place are simply the
        // distance from the parent's lower left corner.
        object->GetOrAddComponent<UIRect>()->SetAnchors({0, 0}, {0, 0});
        object->Rect()->SetPivot({0, 0});
        object->Rect()->SetSize({place.width, place.height});
        object->Rect()->SetAnchoredPosition({place.x, place.y});
        return object;
    }
    Handle<SceneObject> AddCanvas() {
        const auto canvas = SceneObject::Create("canvas");
        // The reference size equals the window's, so one canvas unit is one pixel.
        canvas->AddComponent<Canvas>()->SetReferenceSize({200, 100});
        return canvas;
    }

    void Draw() {
        // The picture is taken after the frame, and At reads this copy: changes to the scene show
        // only after another Draw.
        engine.Frame(0.1);
        picture = Window::Current().TakePicture();
    }
    // Returns the colour of a pixel; coordinates begin at the lower left corner.
    std::array<int, 3> At(int x, int y) const {
        // Rows are stored from the top, four bytes a pixel. In a picture of 200 by 100, pixel (50,
        // 75) is in row 24 and begins at byte (24 * 200 + 50) * 4 = 19400. Both coordinates must
        // lie inside the picture.
        const uint8_t* pixel =
            &picture->Pixels()[(static_cast<size_t>(picture->Height() - 1 - y) * picture->Width() + x) * 4];
        return {pixel[0], pixel[1], pixel[2]};
    }
    std::string ColorAt(int x, int y) const {
        const auto [red, green, blue] = At(x, y);
        const int most = std::max({red, green, blue}), least = std::min({red, green, blue});
        // Channels less than 60 apart count as colourless: (200, 170, 190) is "gray", as white
        // needs more than 200. On a tie red wins over green and green over blue, so cyan is called
        // "green".
        if (most - least < 60) return most < 60 ? "black" : most > 200 ? "white" : "gray";
        return most == red ? "red" : most == green ? "green" : "blue";
    }

    // The engine is the first member, so it is created before the handles and the picture and
    // destroyed after them.
    Engine engine;
    Handle<Camera> camera;
    Ref<Texture> picture;
};

TEST_F(DrawingTest, NearThingsHideFarOnesAndLayersAreChosen) {
    // Red covers the columns 80 to 120 and blue 90 to 130, both in the rows 30 to 70. Column 85 is
    // therefore red alone, column 100 has both, and row 90 is above them.
    AddBox(kRed, {0, 0, 5}, {40, 40, 1});
    const auto near = AddBox(kBlue, {10, 0, 2}, {40, 40, 1});
    Draw();
    EXPECT_EQ(ColorAt(85, 50), "red");
    EXPECT_EQ(ColorAt(100, 50), "blue");
    EXPECT_EQ(ColorAt(100, 90), "black");
    near->Owner().SetLayer(7);
    // Takes out layer 7 and leaves all others, so the red box behind appears.
    camera->cullingMask = ~(1u << 7);
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "red");
    near->Owner().SetLocalScale({-1, 1, 1});  // a mirrored object still shows its outside
    camera->cullingMask = Layers::kAll;
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "blue");
}

TEST_F(DrawingTest, ALowQualityStretchesTheSceneToALargeScreen) {
    Screen::SetSize(2400, 1080);
    camera->orthographicSize = 540;
    // The size of 540 keeps one unit at one pixel on this screen. The box covers the columns 1300
    // to 2300 and the rows 340 to 740, so the three points below lie close to its edges, where a
    // wrong stretch would show.
    AddBox(kRed, {600, 0, 5}, {1000, 400, 1});
    for (const int level : {0, 3}) {
        Quality::SetLevel(level);
        Draw();
        ASSERT_EQ(picture->Height(), 1080);
        EXPECT_EQ(ColorAt(2200, 720), "red") << level;
        EXPECT_EQ(ColorAt(2200, 760), "black") << level;
        EXPECT_EQ(ColorAt(1290, 540), "black") << level;
    }
}

TEST_F(DrawingTest, FarFromTheOriginEdgesStaySharp) {
    // Near 50000 a float moves in steps of 1/256, while a pixel is 1/100 of a unit here. Each
    // rounding on the way to the screen can thus cost a good part of a pixel.
    constexpr float kFar = 50000;
    camera->Owner().SetPosition({kFar, kFar, kFar - 10});
    camera->orthographicSize = 0.5f;
    // A width of 0.5 is 50 pixels, from column 75 to 125; the test looks two pixels to each side
    // of the left edge.
    AddBox(kGreen, {kFar, kFar, kFar}, {0.5f, 0.5f, 0.5f});
    Draw();
    EXPECT_EQ(ColorAt(77, 50), "green");
    EXPECT_EQ(ColorAt(73, 50), "black");
}

TEST_F(DrawingTest, ValuesOfOneRendererLeaveTheOthersAlone) {
    const auto shared = MakeRef<Material>();
    const auto left = AddBox(Color(), {-50, 0, 0}, Vector3(20)), middle = AddBox(Color(), {0, 0, 0}, Vector3(20)),
               right = AddBox(Color(), {50, 0, 0}, Vector3(20));
    for (const auto& box : {left, middle, right}) box->SetMaterial(shared);
    shared->values.Set("_Color", kGreen);
    // An override lies over the shared material for this box alone, and OwnMaterial gives the
    // right box a material of its own. If either changed the shared one, the middle box wouldn't
    // stay green.
    left->overrides.Set("_Color", kRed);
    right->OwnMaterial()->values.Set("_Color", kBlue);
    Draw();
    EXPECT_EQ(ColorAt(50, 50), "red");
    EXPECT_EQ(ColorAt(100, 50), "green");
    EXPECT_EQ(ColorAt(150, 50), "blue");
}

TEST_F(DrawingTest, AnotherMaterialShinesOverTheFirstUntilItIsTakenOff) {
    const auto box = AddBox(kRed, {0, 0, 0}, Vector3(40));
    const auto shine = MakeRef<Material>("Hologram");
    shine->values.Set("_Color", Color{0, 1, 1, 1});
    box->SetMaterials({MakeRef<Material>(), shine});
    Draw();
    // The blue can only come from the second material and the strong red only from the first, so
    // both must have been drawn.
    EXPECT_GT(At(100, 50)[2], 50);
    EXPECT_GT(At(100, 50)[0], 200);
    box->RemoveLastMaterial();
    Draw();
    EXPECT_EQ(At(100, 50)[2], 0);
}

TEST_F(DrawingTest, TheSunThrowsShadows) {
    // The camera is above the floor and looks straight down.
    camera->Owner().SetPosition({0, 40, 0});
    camera->Owner().SetAngles({90, 0, 0});
    Solid ground;
    ground.size = {200, 1, 100};
    ground.position = {0, -1, 0};
    const auto floor = SceneObject::Create("floor")->AddComponent<MeshRenderer>();
    floor->SetSolids({ground});
    floor->castsShadow = false;
    AddBox(kRed, {0, 10, 0}, {20, 1, 20});
    // At 45 degrees the shadow of a box 10 units high is moved by about 10 pixels, to the columns
    // 100 to 120. The box hides it up to 110, so 112 is in the shadow, and 85 on the other side is
    // lit.
    SceneObject::Create("sun")->AddComponent<Light>()->Owner().SetAngles({45, 90, 0});  // the light comes from the left
    Draw();
    EXPECT_LT(At(112, 50)[0] + 40, At(85, 50)[0]);
    EXPECT_EQ(ColorAt(100, 50), "red");
    // At the lowest quality there are no shadows, so the ground is equally bright everywhere.
    Quality::SetLevel(0);
    Draw();
    EXPECT_NEAR(At(112, 50)[0], At(85, 50)[0], 10);
}

TEST_F(DrawingTest, ACanvasIsCutAndMasked) {
    const auto canvas = AddCanvas();
    // The window reaches from 20 to 60 both ways. The green image in it would reach to column 120
    // but only to row 40, so it is cut at 65, while (50, 50) is simply empty.
    const auto window = Put(SceneObject::Create("window", canvas), {20, 20, 40, 40});
    window->AddComponent<RectMask>();
    const auto inside = Put(SceneObject::Create("inside", window), {0, 0, 100, 20});
    inside->AddComponent<Image>()->SetColor(kGreen);

    const auto stencil = Put(SceneObject::Create("stencil", canvas), {120, 20, 20, 40});
    stencil->AddComponent<Image>()->SetColor(kRed);
    stencil->AddComponent<Mask>()->SetShowsGraphic(false);
    // Starts 20 units left of the mask and would cover the columns 100 to 200. Only the mask's own
    // 120 to 140 may remain, so 110 and 145 test both sides.
    const auto masked = Put(SceneObject::Create("masked", stencil), {-20, 0, 100, 20});
    masked->AddComponent<Image>()->SetColor(kBlue);
    Draw();
    EXPECT_EQ(ColorAt(50, 30), "green");
    EXPECT_EQ(ColorAt(65, 30), "black");
    EXPECT_EQ(ColorAt(50, 50), "black");
    EXPECT_EQ(ColorAt(130, 30), "blue");
    EXPECT_EQ(ColorAt(110, 30), "black");
    EXPECT_EQ(ColorAt(145, 30), "black");
    EXPECT_EQ(ColorAt(130, 50), "black");  // the mask itself is not shown
}

TEST_F(DrawingTest, MaskedContentLeavesNoGapToItsNeighbours) {
    const auto canvas = AddCanvas();
    // The window's edges run through the centers of pixels.
    const auto window = Put(SceneObject::Create("window", canvas), {60.5, 30.5, 40, 40});
    window->AddComponent<RectMask>();
    // Larger than the window on all sides, so its visible edge is made by the cut and not by the
    // image.
    Put(SceneObject::Create("inside", window), {-20, -20, 80, 80})->AddComponent<Image>()->SetColor(kGreen);
    for (const Rect place : {Rect{60.5, 0, 40, 30.5}, {60.5, 70.5, 40, 20}, {0, 30.5, 60.5, 40}, {100.5, 30.5, 60, 40}})
        Put(SceneObject::Create("neighbour", canvas), place)->AddComponent<Image>()->SetColor(kBlue);
    Draw();
    // If the cut and the edges of the neighbours were rounded differently, a row or column between
    // them would belong to neither and stay black. The loops end just inside the outer neighbours,
    // which reach to 90.5 and 160.5.
    for (int y = 1; y < 90; ++y) EXPECT_NE(ColorAt(80, y), "black") << y;
    for (int x = 1; x < 160; ++x) EXPECT_NE(ColorAt(x, 50), "black") << x;
}

TEST_F(DrawingTest, TheGrayMaterialTakesTheColoursAway) {
    const auto image = Put(SceneObject::Create("image", AddCanvas()), {0, 0, 200, 100})->AddComponent<Image>();
    image->SetColor(kGreen);
    image->SetMaterial(MakeRef<Material>("UI/Gray"));
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "gray");
    // Without a material of its own the image is drawn in its colour again.
    image->SetMaterial(nullptr);
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "green");
}

TEST_F(DrawingTest, TexturesStandUprightAndTakeSmallChanges) {
    // Each of the four pixels covers 100 by 50 on the screen. Nearest keeps them from blending, so
    // the middle of each quarter shows one pixel alone.
    const auto texture = MakeRef<Texture>(2, 2);
    texture->filter = Texture::Filter::Nearest;
    std::ranges::fill(texture->Edit(), uint8_t{255});
    texture->Apply();
    Put(SceneObject::Create("image", AddCanvas()), {0, 0, 200, 100})->AddComponent<RawImage>()->SetTexture(texture);
    Draw();
    EXPECT_EQ(ColorAt(50, 75), "white");
    texture->Edit()[1] = texture->Edit()[2] = 0;  // the pixel in the upper left corner becomes red
    texture->Edit()[5] = texture->Edit()[6] = 0;  // another pixel becomes red, but `Apply` isn't called for it
    texture->Apply(0, 0, 1, 1);
    Draw();
    EXPECT_EQ(ColorAt(50, 75), "red");
    EXPECT_EQ(ColorAt(150, 75), "white");
    EXPECT_EQ(ColorAt(50, 25), "white");
}

TEST_F(DrawingTest, ACameraDrawsIntoATexture) {
    AddBox(kRed, {0, 0, 5}, {20, 20, 1});
    const auto view = MakeRef<RenderTexture>(40, 20);
    const auto other = SceneObject::Create("other")->AddComponent<Camera>();
    other->Owner().SetPosition({0, 0, -10});
    other->isOrthographic = true;
    // Shows 40 units on 20 rows, so the box of 20 units is 10 pixels wide in the texture, in the
    // columns 15 to 25. On the window it keeps its full size, as the main camera draws it too.
    other->orthographicSize = 20;
    other->clear = Camera::Clear::Color;
    other->background = kBlue;
    other->target = view;
    Put(SceneObject::Create("image", AddCanvas()), {0, 0, 40, 20})->AddComponent<RawImage>()->SetTexture(view);
    Draw();
    EXPECT_EQ(ColorAt(20, 10), "red");
    EXPECT_EQ(ColorAt(5, 10), "blue");
    EXPECT_EQ(ColorAt(100, 50), "red");
    const auto read = view->Read();
    EXPECT_EQ(read->Pixels()[2], 255);  // the upper left pixel is blue
}

TEST_F(DrawingTest, AnEffectChangesThePictureOfItsCameraOnly) {
    AddBox(kRed, {0, 0, 5}, {200, 100, 1});
    // Red like the box, but on the canvas: it must keep its colour while the scene beside it turns
    // gray.
    Put(SceneObject::Create("image", AddCanvas()), {0, 0, 50, 100})->AddComponent<Image>()->SetColor(kRed);
    const auto effect = camera->Owner().AddComponent<ImageEffect>();
    effect->profile = MakeRef<ImageProfile>();
    effect->profile->saturation = 0;
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "gray");
    EXPECT_EQ(ColorAt(25, 50), "red");
    effect->SetEnabled(false);
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "red");
}

TEST_F(DrawingTest, DistortionShowsWhatIsBehind) {
    // Fills the whole view, so the distortion finds green wherever it takes its pixels from. An
    // image that drew only itself would hide it.
    AddBox(kGreen, {0, 0, 5}, {200, 100, 1});
    const auto image = Put(SceneObject::Create("image", AddCanvas()), {0, 0, 200, 100})->AddComponent<Image>();
    image->SetMaterial(MakeRef<Material>("Korvex/Effect/Distortion(GrabPass)"));
    Draw();
    EXPECT_EQ(ColorAt(100, 50), "green");
}

TEST_F(DrawingTest, LinesFaceTheCamera) {
    const auto line = SceneObject::Create("line")->AddComponent<LineRenderer>();
    line->points = {{-50, 0, 0}, {50, 0, 0}};
    // The line covers the rows 45 to 55, so 53 is inside and 57 outside.
    line->startWidth = line->endWidth = 10;
    line->startColor = line->endColor = kGreen;
    Draw();
    EXPECT_EQ(ColorAt(60, 53), "green");
    EXPECT_EQ(ColorAt(60, 57), "black");
}

TEST_F(DrawingTest, AnUnknownShaderIsReportedOnceAndStaysVisible) {
    int errors = 0;
    const LogSink before = SetLogSink([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    static int repetition = 0;  // the report comes once for each name, also if this test is repeated
    AddBox(kGreen, {0, 0, 0}, Vector3(20))->SetMaterial(MakeRef<Material>(fmt::format("Missing{}", ++repetition)));
    // Drawn twice, since a report in each frame would give two errors.
    Draw();
    Draw();
    // The sink refers to the local counter, so it has to go before the test ends.
    SetLogSink(before);
    EXPECT_EQ(errors, 1);
    EXPECT_NE(ColorAt(100, 50), "black");
}

// The scene "Gallery" contains every kind of thing that can be drawn, so this test notices XML files that no longer
// work.
TEST_F(DrawingTest, TheGalleryLoadsWithoutComplaint) {
    std::vector<std::string> complaints;
    // Keeps the lines and not just their number, so that a failure prints what was wrong.
    const LogSink before = SetLogSink([&](LogLevel level, std::string_view line) {
        if (level != LogLevel::Info) complaints.emplace_back(line);
    });
    Scenes::Current().Load("Gallery");
    for (int i = 0; i < 5; ++i) Draw();
    SetLogSink(before);
    EXPECT_EQ(complaints, std::vector<std::string>());
    EXPECT_EQ(ColorAt(100, 10), "green");
}

TEST_F(DrawingTest, PicturesOfModelsLookTheSameByDayAndByNight) {
    const auto model = Template::Parse("<object><MeshRenderer/><cube color='#D0A080'/></object>", "cube.xml");
    const auto draw = [&] {
        // Copies the bytes, as the texture may be gone after the lambda, and vectors can be
        // compared as a whole.
        const auto picture = DrawModel(*model, {.angles = {20, 30, 0}, .pixels = 16})->texture;
        return std::vector(picture->Pixels().begin(), picture->Pixels().end());
    };
    const auto byDay = draw();
    // Two pictures that are entirely zero would be equal as well and prove nothing.
    EXPECT_GT(std::ranges::max(byDay), 0);
    const auto moon = SceneObject::Create("moon")->AddComponent<Light>();
    moon->color = kBlue;
    // DrawModel has to shut out the moon and the blue ambient colour and leave both as it found
    // them, which the last checks compare.
    const uint32_t reached = moon->cullingMask;
    Material::Globals().Set("kvAmbientColor", kBlue);
    EXPECT_EQ(draw(), byDay);
    EXPECT_EQ(Material::Globals().Get<Color>("kvAmbientColor"), kBlue);
    EXPECT_EQ(moon->cullingMask, reached);
    Material::Globals().Set("kvAmbientColor", Color{0.3f, 0.3f, 0.3f, 1});  // otherwise the next tests would be blue
}

// Counts the frames in which the screen, and the scene on it, have to be drawn again.
class ScreenChangesTest : public DrawingTest {
protected:
    std::pair<int, int> CountDue(int frames) {
        std::pair<int, int> due;
        // Only this count starts anew. The member `changes` remembers the frames of earlier calls,
        // so a CountDue(1) brings it up to date before the part that matters.
        shown = 0;
        for (int i = 0; i < frames; ++i) {
            engine.Frame(0.033);
            changes.Update();
            shown += changes.IsShowDue();
            // First is the screen, second the scene; each true adds one.
            due.first += changes.IsScreenDue();
            due.second += changes.IsSceneDue();
            if (changes.IsScreenDue()) Window::Current().TakePicture();
        }
        return due;
    }

    ScreenChanges changes;
    int shown = 0;  // pictures that the window had to show during the last count
};

TEST_F(ScreenChangesTest, AStillWindowIsDrawnOnce) {
    const auto image = Put(SceneObject::Create("image", AddCanvas()), {0, 0, 50, 50})->AddComponent<RawImage>();
    const auto film = MakeRef<Texture>(2, 2);
    image->SetTexture(film);
    const auto material = MakeRef<Material>("UI/Gray");
    image->SetMaterial(material);
    EXPECT_EQ(CountDue(10), std::pair(1, 1));

    const auto box = AddBox(kRed, {0, 0, 0}, Vector3(20));
    // A box in view makes the scene due in every frame, as other tests show. The mask 1 leaves
    // only layer 0, so this one isn't seen.
    box->Owner().SetLayer(7);
    camera->cullingMask = 1;
    // Hides the fixture's member of the same name, which CountDue still uses. A map runs in the
    // order of its keys, so "a value of a material" comes first and the film last, and each change
    // stays in force for the next ones.
    const std::map<std::string, std::function<void()>> changes = {
        {"the next picture of a film", [&] { film->Apply(); }},
        {"a value of a material", [&] { material->values.Set("_Level", 0.5f); }},
        {"another place", [&] { image->Owner().SetLocalPosition({3, 0, 0}); }},
        {"another canvas", [&] { Put(SceneObject::Create("more", AddCanvas()), {0, 0, 9, 9})->AddComponent<Image>(); }},
        {"another background", [&] { camera->background = kBlue; }},
        {"another size", [&] { Screen::SetSize(300, 100); }},
    };
    // Takes the redraw for the box and the new mask out of the counts below.
    CountDue(1);
    for (const auto& [name, change] : changes) {
        change();
        EXPECT_EQ(CountDue(5).first, 1) << name;
    }
    EXPECT_EQ(CountDue(300), std::pair(2, 2));  // all is drawn again every 150 frames, in case a change was missed
    EXPECT_EQ(shown, 10);  // the picture is shown again every 30 frames, in case the system has lost it
}

TEST_F(ScreenChangesTest, WhatMovesByItselfIsDrawnInEachFrame) {
    const auto flag = Put(SceneObject::Create("flag", AddCanvas()), {0, 0, 50, 50})->AddComponent<Image>();
    flag->SetMaterial(MakeRef<Material>("UI/Wave"));
    // The waving flag needs a new screen each time, but an empty scene needn't be drawn again for
    // it.
    EXPECT_EQ(CountDue(10), std::pair(10, 1));
    AddBox(kRed, {0, 0, 0}, Vector3(20));
    // Now there is something to see under the flag, so each new screen needs the scene too.
    EXPECT_EQ(CountDue(10), std::pair(10, 10));
}

TEST_F(ScreenChangesTest, SparksThatHaveBurntOutAreNotDrawn) {
    const auto sparks = Put(SceneObject::Create("sparks", AddCanvas()), {0, 0, 50, 50})->AddComponent<ParticleSystem>();
    camera->cullingMask = 0;
    sparks->loop = false;
    // Delay, duration and lifetime add up to 0.4 seconds. The 15 frames below last 0.495 seconds,
    // so the last spark is out before the next count begins.
    sparks->duration = sparks->delay = 0.1f;
    sparks->lifetime = 0.2f;
    sparks->rate = 100;
    sparks->Play();
    EXPECT_GT(CountDue(15).first, 5);
    EXPECT_EQ(CountDue(30).first, 0);
    sparks->Play();
    EXPECT_GT(CountDue(15).first, 5);
}

TEST_F(ScreenChangesTest, BehindAVeilTheSceneIsDrawnFiveTimesASecond) {
    AddBox(kRed, {0, 0, 0}, Vector3(20));
    const auto veil = Put(SceneObject::Create("veil", AddCanvas()), {0, 0, 200, 100})->AddComponent<Image>();
    veil->SetColor({0, 0, 0, 0.7f});
    CountDue(1);
    // Thirty frames of 0.033 seconds are about one second. The veil covers all and lets little
    // through, so a slower scene is enough.
    EXPECT_EQ(CountDue(30), std::pair(5, 5));
    veil->SetAlpha(0.3f);  // the veil fades out
    EXPECT_EQ(CountDue(30), std::pair(30, 30));
    veil->SetAlpha(0.7f);
    veil->GetRect().SetSize({150, 100});  // a part of the scene is no longer covered
    EXPECT_EQ(CountDue(30), std::pair(30, 30));
}

TEST_F(ScreenChangesTest, WhileAVeilFadesTheSceneMovesSmoothly) {
    AddBox(kRed, {0, 0, 0}, Vector3(20));
    const auto veil = Put(SceneObject::Create("veil", AddCanvas()), {0, 0, 200, 100})->AddComponent<Image>();
    for (int step = 1; step <= 10; ++step) {
        // Falls from 0.97 to 0.7, values at which a still veil would slow the scene down. Because
        // it changes in each frame, every frame must be drawn.
        veil->SetColor({0, 0, 0, 1 - 0.03f * static_cast<float>(step)});
        EXPECT_EQ(CountDue(1), std::pair(1, 1)) << step;
    }
}

TEST_F(ScreenChangesTest, ViewsThatHaveBecomeEmptyAreDrawnOnceMore) {
    camera->target = MakeRef<RenderTexture>(40, 20);
    const auto canvas = AddCanvas();
    Put(SceneObject::Create("image", canvas), {0, 0, 40, 20})->AddComponent<RawImage>()->SetTexture(camera->target);
    const auto inTexture = AddBox(kRed, {0, 0, 0}, Vector3(20));
    EXPECT_EQ(CountDue(10).first, 10);
    inTexture->Owner().DestroyNow();
    // One more drawing removes the box from the texture; without it, the image would show the old
    // picture for ever.
    EXPECT_EQ(CountDue(10).first, 1);

    camera->target = nullptr;
    const auto behindVeil = AddBox(kRed, {0, 0, 0}, Vector3(20));
    Put(SceneObject::Create("veil", canvas), {0, 0, 200, 100})->AddComponent<Image>()->SetColor({0, 0, 0, 0.7f});
    // Lets the slow rhythm behind the veil settle. The box that vanishes then must still cause one
    // last drawing of screen and scene.
    CountDue(10);
    behindVeil->Owner().DestroyNow();
    EXPECT_EQ(CountDue(10), std::pair(1, 1));
}

// On a phone, a game in the background can lose its graphics context. SDL then creates a new one and sends the event
// SDL_RENDER_DEVICE_RESET.
TEST_F(DrawingTest, AfterTheDeviceWasLostAllIsThereAgain) {
    Quality::SetLevel(2);
    AddBox(kRed, {0, 0, 5}, {40, 40, 1});
    const auto texture = MakeRef<Texture>(1, 1);
    std::ranges::fill(texture->Edit(), uint8_t{255});
    texture->Apply();
    Put(SceneObject::Create("image", AddCanvas()), {0, 0, 30, 30})->AddComponent<RawImage>()->SetTexture(texture);
    Draw();
    const auto before = picture;
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    // The textures, buffers and shaders go with the context, while the window stays and gets a new
    // one. The event tells the engine to create them again.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    ASSERT_TRUE(SDL_GL_CreateContext(window));
    SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&reset);
    Draw();
    EXPECT_EQ(ColorAt(10, 10), "white");
    // Compares every byte with the picture from before the loss, since a single pixel could be
    // right by chance.
    EXPECT_TRUE(std::ranges::equal(picture->Pixels(), before->Pixels()));
}

}  // namespace

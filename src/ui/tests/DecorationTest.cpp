/*
 * Puts small components on objects made from short pieces of XML, lets the test's clock run, and
 * reads the result from the scene. The object made last is kept in `made`, where the lookup
 * helpers search, so a test that needs an earlier object holds its own handle. Expected numbers
 * follow from the attributes in the XML and from the waits. Tolerances mostly leave room for about
 * one frame, so changing a wait, a duration or a size means working out the checks again.
 */
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Dropdown.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "tests/support/AutoPlayer.h"
#include "ui/effects/DisortMetails.h"
#include "ui/effects/ImageMoveUV.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/effects/ParticleMove.h"
#include "ui/effects/SpinesControll.h"
#include "ui/effects/UIEffectAnimation.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/BlackAnimationTips.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/widgets/WaitForFrame.h"
#include "ui/windows/HudButtonsControl.h"
#include "ui/windows/PrefabInfomation.h"

namespace {

// Tests the small components that a template can put on an element.
class DecorationTest : public WindowTest {
protected:
    // Replaces the handle but does not destroy the object made before, which lives on beside the
    // new one.
    Handle<SceneObject> Make(const std::string& xml) {
        return made = Template::Parse(xml, "decoration.xml")->Instantiate(UIManager::GetMenuRoot());
    }
    // Finds inactive objects too, which tests need after a component has switched its object off.
    // A name must belong to something inside `made`.
    template <class T>
    Handle<T> Get(const char* name = nullptr) {
        return (name ? made->FindInside(name) : made)->GetComponentInChildren<T>(true);
    }
    // Returns the element's mesh as it is drawn.
    UIMesh Mesh() {
        // Lets the components start first. A modifier does not draw by itself but changes the
        // finished mesh, so it is applied after the graphic has built it.
        Wait(0.1);
        UIMesh mesh;
        Get<Graphic>()->BuildMesh(mesh);
        if (const auto modifier = Get<MeshModifier>()) modifier->ChangeMesh(mesh);
        return mesh;
    }
    // Makes clips that have just a name and a length, enough for tests that ask which clip is
    // playing.
    void GiveClips(const std::vector<std::string>& names) {
        std::string xml;
        for (const std::string& name : names) xml += "<clip name='" + name + "' length='0.2'/>";
        Get<ClipPlayer>()->clips = ClipSet::Parse("<clips>" + xml + "</clips>", "clips.xml");
    }

    Handle<SceneObject> made;
    AutoPlayer player;
};

// ---- Movements ----

TEST_F(DecorationTest, AnObjectHoversAroundItsPlace) {
    Make("<object size='10'><AniTranPosY Distance='2' RandomDistance='0' Frequecy='4'/></object>");
    const float middle = made->Position().y;
    std::set<float> heights;
    // Watches for 3 seconds in steps of 0.05. The set is sorted, so its first and last values are
    // the lowest and highest places reached.
    for (int i = 0; i < 60; ++i, Wait(0.05)) heights.insert(made->Position().y);
    EXPECT_FLOAT_EQ(*heights.begin(), middle - 2);
    EXPECT_FLOAT_EQ(*heights.rbegin(), middle + 2);
}

TEST_F(DecorationTest, StarsTurnUntilAllArePaused) {
    // Equal limits take the chance out: 40 times 0.5 gives 20 degrees a second.
    Make("<object><SelfRotateRandom x='0' y='0' z='40' randomvaluesMin='0.5' randomvaluesMax='0.5'/></object>");
    Wait(1);
    OvrenEventManager::SendMessage(EventName::Pause_Star_Rotate);
    Wait(1);
    // The second in which the stars were paused adds nothing. The tolerance covers 0.05 seconds of
    // turning, which is 1 degree.
    EXPECT_NEAR(made->LocalAngles().z, 20, 1.1);
    OvrenEventManager::SendMessage(EventName::Play_Star_Rotate);
    Wait(1);
    EXPECT_NEAR(made->LocalAngles().z, 40, 1.1);
}

TEST_F(DecorationTest, APictureSwellsThereAndBackUntilItIsPaused) {
    Make("<object size='10'><Image/><UIEffectAnimation image='this' scaleVal='3 3 3' colorVal='#000000'/></object>");
    // With the default `unitTime` of 1, the picture has been at scale 3 and is a quarter of the
    // way back: 3 - 0.25 * 2 = 2.5. Its red has likewise risen from 0 to 0.25.
    Wait(1.25);
    EXPECT_NEAR(made->LocalScale().x, 2.5, 0.11);
    EXPECT_NEAR(Get<Image>()->GetColor().r, 0.25, 0.06);
    Get<UIEffectAnimation>()->PauseAnimation();
    Wait(0.5);
    EXPECT_NEAR(made->LocalScale().x, 2.5, 0.11);
    Get<UIEffectAnimation>()->RestartAnimation();
    Wait(0.25);
    // Restarting begins again at scale 1 instead of going on from 2.5: 1 + 0.25 * 2 = 1.5.
    EXPECT_NEAR(made->LocalScale().x, 1.5, 0.11);
}

TEST_F(DecorationTest, ObjectsEndInTheirTime) {
    const auto inGame = Make("<object><DelayDestoryObject delayDestoryTime='1'/></object>");
    const auto inFact = Make("<object><DelayDestoryObject delayDestoryTime='1' IsIgnoreTimeScale='true'/></object>");
    // With game time stopped, just the object that ignores the time scale reaches its end.
    Clock::SetTimeScale(0);
    Wait(1.2);
    Clock::SetTimeScale(1);
    EXPECT_TRUE(inGame && !inFact);
    Make("<object><BlackAnimationTips/></object>")->GetComponent<BlackAnimationTips>()->DestoryMySelf();
    Wait(1.1);
    // Game time has run for 1.1 seconds since, enough for the first object's delay of 1 and for
    // the tips to go.
    EXPECT_FALSE(inGame || made);
}

// Works on the caller's variable, which must therefore outlive the routine. The test runs it down
// to 0 before `count` goes out of scope.
static Routine CountDown(int& count) {
    for (; count > 0; --count) co_await WaitForFrame::Frames(2);
}

TEST_F(DecorationTest, ARoutineWaitsForFrames) {
    Make("<object><DelayDestoryObject/></object>");
    int count = 3;
    // Whichever component is found first will do, as it merely has to run the routine.
    Get<Component>()->StartRoutine(CountDown(count));
    // The count is compared before each frame. One wait lasts 2 frames, so each number is seen
    // twice until the 0.
    for (const int left : {3, 3, 2, 2, 1, 1, 0}) {
        EXPECT_EQ(count, left);
        engine.Frame(0.05);
    }
}

TEST_F(DecorationTest, ElementsEnterFromAsideAndEndInTheirPlace) {
    Make(R"(<object size="10"><CanvasGroup alpha="0"/><object name="page" size="10"/><object name="tab" size="10 40"/>
        <OUIAnimationRotation/><OUIAnimationWithScrollView canvasGroup="this"/>
        <OUIAnimationMenuWithFixedTabs ContentObj="page" TabsObj="tab"/></object>)");
    // Packs three coordinates of different objects into one vector, so that one comparison covers
    // them all.
    const auto places = [&] {
        return Vector3(made->LocalPosition().x, made->FindInside("page")->LocalPosition().x,
                       made->FindInside("tab")->LocalPosition().y);
    };
    for (const auto& animation : made->GetComponents<OUIAnimation>()) animation->OnPlayEnter();
    // The object and its page start 300 to the left, the tab above its place by its own height of
    // 40.
    EXPECT_EQ(places(), Vector3(-300, -300, 40));
    EXPECT_NEAR(made->LocalAngles().x, 90, 0.1);
    Wait(0.6);
    EXPECT_EQ(places(), Vector3(0));
    EXPECT_NEAR(made->LocalAngles().x, 0, 0.1);
    EXPECT_EQ(Get<CanvasGroup>()->Alpha(), 1);
}

TEST_F(DecorationTest, TheEndOfTheLastTweenIsTold) {
    Make(R"xml(<object class="PrefabInfomation" TweenAnimations="short long hidden">
        <object name="short"><TweenAnimation kind="Scale" to="2" duration="0.2" isAutoPlay="false" complete="CompleteTween(false)"/></object>
        <object name="long"><TweenAnimation kind="Scale" to="2" duration="1" isAutoPlay="false" complete="CompleteTween(false)"/></object>
        <object name="hidden" active="false"><TweenAnimation kind="Scale" to="2" isAutoPlay="false"/></object></object>)xml");
    int ends = 0;
    Get<PrefabInfomation>()->tweenCallback = [&] { ++ends; };
    Get<PrefabInfomation>()->PlayTween(true);
    Wait(0.6);
    // The short tween ended after 0.2 seconds, but the callback waits for the long one. The hidden
    // object's tween is not waited for.
    EXPECT_EQ(ends, 0);
    Wait(0.6);
    EXPECT_EQ(ends, 1);
    for (SceneObject* child : made->Children()) child->SetActive(false);
    Get<PrefabInfomation>()->PlayTween(true);
    // With no active child there is nothing to play, and the end is told at once, without a frame
    // in between.
    EXPECT_EQ(ends, 2);
}

TEST_F(DecorationTest, ModelsLookWhereTheyGoAndTurnToTheEnemy) {
    Make("<object size='10'><ClipPlayer/><SpinesControll skeletons='this'/></object>");
    GiveClips({"F", "FR2", "R", "BR1", "L"});
    // The way starts at the origin, so the target is also the direction. From (-1, 0, 1) to (-1,
    // 0, -1) just the sign of z changes, and the clip goes from "F" to "L".
    for (const auto& [way, clip] : {std::pair(Vector3(-1, 0, 1), "F"), {{-1, 0, -1}, "L"}, {{1, 0, 1}, "R"}}) {
        Get<SpinesControll>()->StartMoveToward(Vector3(0), way);
        EXPECT_EQ(Get<ClipPlayer>()->ClipName(), clip);
    }
    Get<SpinesControll>()->StartBattle();
    EXPECT_EQ(Get<ClipPlayer>()->ClipName(), "BR1");
}

TEST_F(DecorationTest, AModelGoesFromOneClipToAnother) {
    Make("<object size='10'><ClipPlayer/><SpineAnimationChangePlay/></object>");
    GiveClips({"yawn", "wave"});
    Get<ClipPlayer>()->Play("yawn");
    std::set<std::string> played;
    // Looks for 10 seconds in all. The set keeps a name once, so the test does not depend on when
    // or how often the clips change.
    for (int i = 0; i < 40; ++i, Wait(0.25)) played.insert(Get<ClipPlayer>()->ClipName());
    EXPECT_EQ(played.size(), 2u);
}

TEST_F(DecorationTest, SparksAreDrawnToTheirTarget) {
    // At speed 0 the sparks move by the pull alone, and a lifetime of 5 keeps the first ones alive
    // beyond the wait of 3 seconds.
    Make(R"(<object size="0"><ParticleSystem rate="20" lifetime="5" speed="0"/><ParticleMove ps="this"/>
        <object name="counter" x="400" size="0"/></object>)");
    Get<ParticleMove>()->Play(made->FindInside("counter"));
    Wait(3);
    EXPECT_NEAR(Get<ParticleSystem>()->Particles().front().position.x, 400, 1);
}

// ---- Visual effects ----

TEST_F(DecorationTest, AGradientRunsOverTheWholeMesh) {
    Make(R"(<object size="100"><Image color="#FF8000"/>
        <Gradient EffectGradient="0 #000000, 1 #FFFFFF" GradientType="Vertical" Offset="0.5"/></object>)");
    const UIMesh mesh = Mesh();
    // Without vertices the loop below would check nothing and the test would pass.
    ASSERT_FALSE(mesh.vertices.empty());
    for (const UIVertex& vertex : mesh.vertices) {
        // The offset shifts the gradient by half: the upper edge gets the grey of 0.5, the lower
        // one stays black. These colours multiply the image's own, so its blue of 0 remains 0.
        EXPECT_NEAR(vertex.color.r, vertex.position.y > 0 ? 0.5 : 0, 0.01);
        EXPECT_EQ(vertex.color.b, 0);
    }
}

TEST_F(DecorationTest, LettersMoveApartInEachLine) {
    Make("<text size='400 200' text='abc&#10;de'/>");
    const UIMesh plain = Mesh();
    Make("<text size='400 200' text='abc&#10;de'><OvrenTextSpacing _textSpacing='2'/></text>");
    const UIMesh wide = Mesh();
    // A character has four vertices, and the line break at index 3 counts as one too, so "d" is
    // number 4. The shift grows by 2 per letter and begins at 0 again in the new line.
    for (const auto& [letter, way] : {std::pair(0, 0), {1, 2}, {2, 4}, {4, 0}, {5, 2}})
        EXPECT_NEAR(wide.vertices.at(letter * 4).position.x - plain.vertices.at(letter * 4).position.x, way, 0.01);
}

TEST_F(DecorationTest, TheAirShimmersOnceAndATextureRunsPast) {
    Make("<object size='10'><Image/><DisortMetails/><ImageMoveUV moveImage='this'/></object>");
    Get<DisortMetails>()->ChangeEffect();
    Get<ImageMoveUV>()->Move();
    Wait(1);
    EXPECT_NEAR(Get<DisortMetails>()->DisortValue(), 0.2, 0.01);
    Wait(1.2);
    // The shimmer switches its object off when it is over. The image's material can still be read
    // afterwards.
    EXPECT_FALSE(made->IsActive());
    EXPECT_NEAR(Get<Image>()->GetMaterial()->TextureOffset().x, 20, 0.01);
}

TEST_F(DecorationTest, EdgesFadeWhereTheDeviceHasTheShader) {
    Make("<object size='10'><RawImage/><SetImageAlpha image='this' leftX='0.1' rightX='0.2'/></object>");
    Wait(0.1);
    const auto material = Get<Graphic>()->GetMaterial();
    // Stops here if there is no material, as the next lines read from it.
    ASSERT_TRUE(material);
    // The settings reach the shader converted: 0.1 on the left arrives as 0.2, and 0.2 on the
    // right as 0.6.
    EXPECT_FLOAT_EQ(material->values.Get<float>("_AlphaLX"), 0.2f);
    EXPECT_FLOAT_EQ(material->values.Get<float>("_AlphaRX"), 0.6f);
    Make("<object size='10'><RawImage/><SetImageAlpha image='this' alphaShader='Unheard'/></object>");
    Wait(0.1);
    // An unknown shader leaves the picture without a special material instead of failing.
    EXPECT_FALSE(Get<Graphic>()->GetMaterial());
}

TEST_F(DecorationTest, SomeSetUpTheirObjectOnce) {
    const auto camera = SceneObject::Create("camera");
    camera->SetTag("MainCamera");
    camera->AddComponent<Camera>();
    Make(R"(<object size="10"><CameraDepth/><UIDepth order="7"/><SameSizeWithOtherRect OtherRect="other"/>
        <object name="other" size="30 40"/></object>)");
    Wait(0.1);
    // Comes after the size was copied. The check for 30 by 40 shows that later changes are not
    // followed.
    Get<UIRect>("other")->SetSize({5, 5});
    Wait(0.1);
    EXPECT_EQ(made->Rect()->Size(), Vector2(30, 40));
    EXPECT_EQ(Get<Canvas>()->Order(), 7);
    EXPECT_TRUE(Camera::Main()->drawsDepthTexture);
}

TEST_F(DecorationTest, LayersOfAStripMoveAtTheirOwnSpeed) {
    // Builds a strip whose two cells stand for all ten entries given to `Init`; they are filled
    // anew as the strip moves.
    const auto layer = [](const char* name, const char* factor) {
        return fmt::format(R"(<object name="{}" left="0" top="0" bottom="0" width="0" pivot="0 1">
            <GridLayout cellSize="600 300" constraint="Rows" constraintCount="1"/>
            <ReuseGridLayoutGroup Factor="{}" UseCenterOnChild="true"/><object/><object/></object>)",
                           name, factor);
    };
    Make("<object size='600 300'><Image/><ScrollView vertical='false' content='near'/><OvrenGridFactor/>" +
         layer("far", "0.5") + layer("near", "1") + "</object>");
    int lastFar = -1;
    Get<ReuseGridLayoutGroup>("far")->updateChildrenCallback = [&](int index, Handle<SceneObject>) { lastFar = index; };
    for (const char* name : {"far", "near"}) Get<ReuseGridLayoutGroup>(name)->Init(10);
    for (int page = 0; page < 4; ++page) {
        // Dragging 400 to the left is more than half a cell of 600, so the strip settles on the
        // next one during the wait.
        player.Drag(Vector2(1200, 540), Vector2(800, 540));
        Wait(2);
    }
    EXPECT_NEAR(Get<UIRect>("near")->AnchoredPosition().x, -2400, 1);
    // Four pages move the near layer by 4 * 600, and the far one, with its factor of 0.5, by half
    // of that. It then stands at entry 2, and its other cell was last filled with entry 3.
    EXPECT_NEAR(Get<UIRect>("far")->AnchoredPosition().x, -1200, 1);
    EXPECT_EQ(lastFar, 3);
}

// ---- Controls ----

TEST_F(DecorationTest, ATabMovesOutOfItsColumnAndShowsItsPage) {
    Make(R"(<object size="0"><object name="tab" size="100"><Image/><Toggle change="OnVauleChange"/>
        <ToggleAppend mAxis="Vertical"/></object>
        <object name="page"><ToggleActiveOtherObj target="hint"/></object><object name="hint"/></object>)");
    Wait(0.1);
    // A tab that is not chosen is drawn at half brightness.
    EXPECT_EQ(Get<Graphic>("tab")->Tint().r, 0.5f);
    player.Tap("tab");
    Wait(0.3);
    EXPECT_EQ(made->FindInside("tab")->LocalPosition().x, 20);
    // The hint is the opposite of the page: hidden while the page is active, and shown as soon as
    // it is not.
    EXPECT_FALSE(made->FindInside("hint")->IsActive());
    made->FindInside("page")->SetActive(false);
    EXPECT_TRUE(made->FindInside("hint")->IsActive());
}

TEST_F(DecorationTest, APanelHasAsManyButtonsAsAreWantedAndAnUnseenAreaClosesIt) {
    Make(R"xml(<object class="HudButtonsControl" fill="0" BackImage="column" ButtonsTransform="column" Layout="column">
        <object name="outside" fill="0"><DummyImage/><RaycastEvent onClickEvent="HideHud"/></object>
        <column name="column" size="200 10" spacing="10">
            <image id="Buttons" name="first" height="50" catchesTouches="true"><Button click="OnClickButton(first)"/></image>
            <image id="Buttons" name="second" height="50" catchesTouches="true"><Button click="OnClickButton(second)"/></image>
            <image id="Buttons" name="third" height="50"/>
        </column></object>)xml");
    Wait(0.1);
    int tapped = -1;
    Get<HudButtonsControl>()->ShowHud({7, 9}, [&](int index) { tapped = index; });
    // Two values were given, so two buttons of 50 count, with four times the spacing of 10: 140.
    // The third button takes no room.
    EXPECT_EQ(Get<UIRect>("column")->Height(), 4 * 10 + 2 * 50);
    player.Tap("second");
    // The callback gets the button's index, not the value 9 that belongs to it.
    EXPECT_EQ(tapped, 1);
    EXPECT_FALSE(player.Sees("third"));
    // This point lies outside the column, on the invisible area that fills the whole panel.
    player.Tap(Vector2(100, 100));
    EXPECT_FALSE(made->IsActive());
}

TEST_F(DecorationTest, ADropDownListsTheTextsOfItsKeysInAGrid) {
    LocalizationMgr::SetText("Test.Blank", "");
    Make(R"(<object size="300 60"><Image/><AppendDropDown caption="caption" list="list"/>
        <LocalizationOnDropDown keys="Btn.Confirm|Test.Blank|Btn.Cancel|Btn.Back"/><text name="caption"/>
        <object name="list" active="false" left="0" right="0" top="100%" height="0">
            <GridLayout cellSize="150 40" spacing="0 10" constraint="Columns" constraintCount="2"/>
            <object name="item"><Image/><Toggle/><DropdownItem text="text" toggle="this"/><text fill="0"/></object>
        </object></object>)");
    // The key whose text is empty is left out, so three of the four remain.
    EXPECT_EQ(Get<Dropdown>()->Options().size(), 3u);
    player.Tap(made);
    // Three items in 2 columns make 2 rows of 40 + 10.
    EXPECT_EQ(player.Find("Item 2")->Parent()->Rect()->Height(), 2 * 50);
    player.Tap("Item 2");
    // Items are counted from 0 and without the blank key, so "Item 2" is the last one.
    EXPECT_EQ(Get<Text>("caption")->GetText(), Word("Btn.Back"));
}

TEST_F(DecorationTest, TheFilmPanelIsMadeOnceAndFilmsFillTheScreen) {
    for (int i = 0; i < 2; ++i) UIManager::ShowVideoPlayer();
    // The second call finds the panel of the first and adds no other.
    EXPECT_EQ(UIManager::GetWindowRoot()->Children().size(), 1u);
    Screen::SetSize(1280, 720);
    Make("<object size='1'><object name='film' size='1'/></object>");
    Wait(0.1);
    OvrenUtils::VideoFitterCutLeftRight(*made->Rect(), *Get<UIRect>("film"));
    // Sizes are in units of the canvas, not in pixels: a screen of 1280 by 720 still measures 1920
    // by 1080.
    EXPECT_NEAR(made->Rect()->Width(), 1920, 0.1);
    EXPECT_NEAR(Get<UIRect>("film")->Height(), 1080, 0.1);
}

}  // namespace

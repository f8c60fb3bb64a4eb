#include <filesystem>

#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/AspectFitter.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "tests/support/GameTest.h"
#include "ui/widgets/SliderControl.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"
#include "ui/windows/UIManager.h"

namespace {

class MainScreenFitTest : public GameTest {
protected:
    ~MainScreenFitTest() override { Screen::SetNotch(0); }
};

TEST_F(MainScreenFitTest, NoButtonLiesUnderTheNotch) {
    constexpr int kNotch = 90;
    Screen::SetNotch(kNotch);
    Start();
    TopBar::Current()->ShowBackButton();
    const auto chat = UIManager::GetCityCurUI()->GetComponentInChildren<SliderControl>();
    EXPECT_GE(chat->Owner().Rect()->WorldCorners()[0].x, kNotch);
    for (const auto& root : {UIManager::GetCityCurUI(), UIManager::GetTopRoot()})
        for (const auto& button : root->GetComponentsInChildren<Button>()) {
            const auto corners = button->Owner().Rect()->WorldCorners();
            EXPECT_GE(corners[0].x, kNotch - 1) << button->Owner().Path();
            EXPECT_LE(corners[2].x, Screen::Width() - kNotch + 1) << button->Owner().Path();
        }
}

TEST_F(MainScreenFitTest, RewardsKnowWhereEachResourceStands) {
    Start();
    const UIManager& manager = *UIManager::Instance();
    EXPECT_LT(manager.MoneyPosition.x, manager.MetalPosition.x);
    EXPECT_LT(manager.MetalPosition.x, manager.EnergyPosition.x);
}

TEST_F(MainScreenFitTest, TheLowestQualityHasNoFinish) {
    PlayerPreferenceData::GetImageQuality.Set(0);
    Start();
    EXPECT_FALSE(Camera::Main()->GetComponent<ImageEffect>()->IsEnabled());
}

TEST_F(MainScreenFitTest, ABoundTextCountsTwoAmountsAndKeepsWhatIsNoToken) {
    GiveRiches(2500, 1234);
    Start();
    const auto show = [](const std::string& written) {
        const auto text =
            Template::Parse("<text name='t'><OvrenBindTxt listener='ResourceModel' txt='t'/></text>", "t.xml")
                ->Instantiate(UIManager::GetWindowRoot())
                ->GetComponent<Text>();
        text->SetText(written);
        return text;
    };
    const auto two = show("{{k:1}} {{k:Money}}"), odd = show("{{g:Money}} {{Money}} {{open");
    Wait(1);
    EXPECT_EQ(two->GetText(), "1,234");
    EXPECT_EQ(odd->GetText(), "1234g 1,234 {{open");
}

// Else the scene would show, and take taps, on both sides of it.
TEST_F(MainScreenFitTest, WhatFillsAWindowReachesOverTheNotch) {
    Start();
    const auto store = SceneObject::Create("store", UIManager::GetMenuRoot());
    store->SetActive(false);
    const auto fillsParent = [](const SceneObject& object) {
        const UIRect* rect = object.Rect();
        return rect && rect->AnchorMin() == Vector2(0) && rect->AnchorMax() == Vector2(1) &&
               rect->SizeDelta() == Vector2(0);
    };
    const std::function<void(const SceneObject&)> check = [&](const SceneObject& object) {
        if (!fillsParent(object) || object.GetComponent<AspectFitter>() ||
            object.GetComponent<OvrenUIAdaptationForSafeArea>())
            return;
        EXPECT_FALSE(object.GetComponent<Graphic>() && !object.GetComponent<Text>()) << object.Path();
        for (const SceneObject* child : object.Children()) check(*child);
    };
    int windows = 0;
    for (const auto& file : std::filesystem::directory_iterator("assets/Prefab2")) {
        const auto prefab = AssetManager::Instance()->LoadPrefab(file.path().stem().string());
        if (!prefab || !prefab->FindClass(BaseUI::StaticClass())) continue;
        check(*prefab->Instantiate(store));
        ++windows;
    }
    EXPECT_GT(windows, 100);
}

}  // namespace

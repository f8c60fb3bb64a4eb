/*
 * Opens the settings windows and checks them through taps, visible texts and the state of
 * AudioManager. The fixture supplies the player's record that the option window reads. Gift codes
 * are tested without a server, by handing error codes to the window directly.
 */
#include "core/AudioManager.h"
#include "core/PlayerPreferenceData.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/settings/RedeemCodeUI.h"
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

class SettingsTest : public WindowTest {
protected:
    SettingsTest() {
        const auto model = MakeRef<PlayerInfoModel>();
        ModelManager::GetInstance().RegisterModel(model);
        const auto info = MakeRef<Msg::PlayerInfo>();
        // More than 32 bits can hold, so a shortened id would show up in the option window.
        info->uid = 1234567890123;
        info->name = "Ada";
        model->ReceivePlayerInfoMessage(info);
    }
    ~SettingsTest() override { ModelManager::GetInstance().UnRegisterModel(); }
    AutoPlayer player;
};

TEST_F(SettingsTest, ButtonsMoveTheVolumeButNotToItsEnds) {
    // Set before opening, because the window reads the preference just once.
    PlayerPreferenceData::SystemMusic.Set(98);
    const auto window = UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
    const auto music = window->Owner().FindInside("Music")->GetComponent<Slider>();
    EXPECT_EQ(music->GetValue(), 98);
    player.Tap("+");
    // The first tap gives 99; this one would give 100 and is refused.
    player.Tap("+");
    EXPECT_EQ(music->GetValue(), 99);
    EXPECT_FLOAT_EQ(AudioManager::musicVolume(), 0.99f);
    // The fraction counts as 0, so minus is refused and plus leads to 1.
    music->SetValue(0.6);
    player.Tap("−");
    EXPECT_EQ(music->GetValue(), 0.6);
    player.Tap("+");
    EXPECT_EQ(music->GetValue(), 1);
}

TEST_F(SettingsTest, ThePlayerSeesAndSwitchesWhatIsOn) {
    PlayerPreferenceData::IsSystemMusic.Set(true);
    const auto window = UIManager::OpenMenuUI(UIName::UI_Option);
    player.WaitFor("Ada");
    player.WaitFor("1234567890123");
    EXPECT_TRUE(window->Owner().FindInside("MusicToggle")->GetComponent<Toggle>()->IsOn());
    player.Tap("MusicToggle");
    EXPECT_FALSE(AudioManager::isPlayMusicVolume());
}

TEST_F(SettingsTest, AGiftCodeIsGoodOrNot) {
    const auto window = Cast<RedeemCodeUI>(UIManager::OpenMenuUI(UIName::UI_RedeemCode));
    player.Type("code", "HELLO");
    window->ShowAnswer(1702);
    player.WaitFor(LocalizationMgr::GetTextForKey("Warn.RedeemCodeUsed"));
    // Success after a refusal must also remove the earlier error text.
    window->ShowAnswer(0);
    player.WaitFor("goBtn");
    EXPECT_FALSE(player.Sees("sendBtn") || player.Sees("errorText"));
}

}  // namespace

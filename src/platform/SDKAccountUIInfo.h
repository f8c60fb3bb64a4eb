#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

// Where an account can be linked.
enum class PlatformType : int32_t { FaceBook = 0, Google = 1, Email = 2 };

// A row of the account's window: whether it is linked at one place, and to whom.
class PlatformInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void InitData(const std::string& blindMsg);
    void OnBlindAccount();

private:
    BOUND(PlatformInfo)

    PlatformType type = PlatformType::FaceBook;
    Handle<Text> accountInfoText, blindText;
    Handle<SceneObject> blindGo, unBlindGo, blindBtnGo;
};

// A button that changes to the account that is linked at one place.
class SwitchAccountHelp : public Component {
public:
    void OnSwitchAccount();

private:
    BOUND(SwitchAccountHelp)

    PlatformType type = PlatformType::FaceBook;
};

// The player's account: who he is, where it is linked, and the ways to another one.
class SDKAccountUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AccountInfo();
    void OnSwitchAcccount();
    void OnLoginOut();

private:
    BOUND(SDKAccountUIInfo)
    void ShowPlayer(const Msg::PlayerInfo& player);

    std::vector<Handle<PlatformInfo>> platforms;
    Handle<Image> headImage;
    Handle<Text> nameText, fightText, cityLevelText, serverIdText, blindTips;
};

// Offers the linked accounts to change to; its buttons do the work. The game leaves that to the aggregator's own
// screen.
class SwitchAccountUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickSwitch(int type);

private:
    BOUND(SwitchAccountUIInfo)

    Handle<SceneObject> googleGo;
};

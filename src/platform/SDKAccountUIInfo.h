#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

// Services to which an account can be linked.
enum class PlatformType : int32_t { FaceBook = 0, Google = 1, Email = 2 };

// A row of the account's window: shows whether the account is linked to one service, and under which name.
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

// A button that changes to the account that is linked to one service.
class SwitchAccountHelp : public Component {
public:
    void OnSwitchAccount();

private:
    BOUND(SwitchAccountHelp)

    PlatformType type = PlatformType::FaceBook;
};

// The window of the player's account. It shows the player and the linked services, and leads to another account.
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

// The window that offers the linked accounts. The game doesn't use it, but opens the screen of the login service (see
// SDKManager).
class SwitchAccountUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickSwitch(int type);

private:
    BOUND(SwitchAccountUIInfo)

    Handle<SceneObject> googleGo;
};

/*
 * Fills an entry of the settings menu from its table row and opens what belongs to it. ChangeData
 * keeps the row's id, and OpenSet later chooses by it between the help pages, a popup and a menu
 * window.
 */
#include "player/PlayerManageBtnCell.h"

#include "content/AssetManager.h"
#include "gds/SystemSet.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/PluginManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PlayerManageBtnCell, Icon, BtnName, OpenSet)

void PlayerManageBtnCell::ChangeData(int, const Value& item) {
    ID = item.As<int>();
    const auto row = SystemSetManager::Instance()->GetDataByID(ID);
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_UIButton));
    BtnName->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
}

static constexpr int kBlockedPlayers = 6, kHelp = 9;

// Returns an empty name for an id without a menu window, such as 7; OpenSet then does nothing.
static std::string_view WindowOf(int setting) {
    switch (setting) {
        case 1: return UIName::UI_CommonSetting_win;
        case 2: return UIName::UI_NoticeSetting_win;
        case 3: return UIName::UI_LanguageSetting_win;
        case 4: return UIName::UI_AccountInfo;
        case 5: return UIName::UI_RedeemCode;
        case 8: return UIName::UI_FrameQualitySetting_win;
        default: return {};
    }
}

void PlayerManageBtnCell::OpenSet() {
    if (ID == kHelp) return OvrenHelpShiftManager::ShowFAQs();
    // The cast drops the popup call's result, because this function returns void.
    if (ID == kBlockedPlayers) return void(UIManager::OpenPopupByName(UIName::UI_BlackList_win, {}));
    if (const std::string_view window = WindowOf(ID); !window.empty()) UIManager::OpenMenuUI(window);
}

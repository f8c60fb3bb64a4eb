#include "player/PlayerManageBtnCell.h"

#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/SystemSet.h"
#include "platform/PluginManager.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(PlayerManageBtnCell, Icon, BtnName, OpenSet)
TEMPLATES(PlayerManageBtnCell, "PlayerManageBtn_cell")

void PlayerManageBtnCell::ChangeData(int, const Value& item) {
    ID = item.As<int>();
    const auto row = SystemSetManager::Instance()->GetDataByID(ID);
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_UIButton));
    BtnName->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
}

void PlayerManageBtnCell::OpenSet() {
    static constexpr int kOfThePlayer = 0;  // the language window also asks for that of an alliance
    switch (ID) {
        case 1: UIManager::OpenMenuUI(UIName::UI_CommonSetting_win); break;
        case 2: UIManager::OpenMenuUI(UIName::UI_NoticeSetting_win); break;
        case 3: UIManager::OpenMenuUI(UIName::UI_LanguageSetting_win, {kOfThePlayer}); break;
        case 4: UIManager::OpenMenuUI(UIName::UI_AccountInfo); break;
        case 5: UIManager::OpenMenuUI(UIName::UI_RedeemCode); break;
        case 6: UIManager::OpenPopupByName(UIName::UI_BlackList_win); break;
        case 8: UIManager::OpenMenuUI(UIName::UI_FrameQualitySetting_win); break;
        case 9: PluginManager::ShowFAQ(); break;
        default: break;
    }
}

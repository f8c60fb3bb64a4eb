#include "player/RoleModel.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/canvas/Image.h"
#include "gds/HeadIcon.h"

void RoleModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&RoleModel::ReceivePlayerHeadIcon); }

void RoleModel::ReceivePlayerHeadIcon(const Msg::HeadInfoS2C& heads) {
    HeadID.clear();
    for (const auto& [id, unlocked] : heads.Unlocked) HeadID.push_back(id);
}

Ref<Sprite> RoleModel::GetHeadIconSprite(int id) {
    if (id < 1) return nullptr;
    std::string name = "HeadIcon_None";
    if (id != DefaultHeadIcon) {
        const auto& heads = HeadIconManager::Instance()->GetAllDataDict();
        auto head = HeadIconManager::Instance()->GetDataByID(id);
        if (!head) {
            OvrenDebug::LogError(fmt::format("there is no portrait {}", id));
            if (heads.begin() == heads.end()) return nullptr;
            head = heads.begin()->second;
        }
        if (!head->GetHeadIconName().empty()) name = head->GetHeadIconName();
    }
    return AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Avatar);
}

void RoleModel::SetHeadImage(const Handle<Image>& image, int id) {
    image->SetSprite(GetHeadIconSprite(id));
    image->SetEnabled(true);
}

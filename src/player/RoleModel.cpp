/*
 * Finds the pictures of portraits, keeps the ids of those the player owns, and groups table rows
 * for other windows. HeadID holds the owned ids: ReceivePlayerHeadIcon rebuilds it from each
 * server message, and SetSubHead adds or removes the portrait for subscribers. OnTables has to run
 * before GetEuffListForEuffType and GetLanguageID, because these read only the groups built there.
 */
#include "player/RoleModel.h"

#include "app/AppConfig.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "events/shop/ShopModel.h"
#include "gds/Effect.h"
#include "gds/HeadIcon.h"
#include "gds/LanguageSet.h"
#include "gds/SystemSet.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

namespace {

constexpr int kGiftCodes = 5;  // id of the settings menu's entry for gift codes
constexpr const char* kNobody = "HeadIcon_None";

}  // namespace

void RoleModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&RoleModel::ReceivePlayerHeadIcon); }

// ---- Portraits ----

Ref<Sprite> RoleModel::GetHeadIconSprite(int id) {
    if (id < 1) return nullptr;
    // Handled before the lookup, so this id needs no row in the table and logs no error.
    if (id == DefaultHeadIcon) return GetHeadIconSprite(kNobody);
    if (const auto head = HeadIconManager::Instance()->GetDataByID(id))
        return GetHeadIconSprite(head->GetHeadIconName());
    // An id that the table lacks is logged but still yields a picture: that of the first portrait
    // in the table, or nothing if the table is empty.
    OvrenDebug::LogError(fmt::format("there is no portrait {}", id));
    const auto& all = HeadIconManager::Instance()->GetAllDataDict();
    return all.empty() ? nullptr : GetHeadIconSprite(all.begin()->second->GetHeadIconName());
}

Ref<Sprite> RoleModel::GetHeadIconSprite(std::string_view name) {
    // An empty name leads to the picture for nobody.
    return AssetManager::Instance()->LoadSprite(name.empty() ? kNobody : name, AssetManager::UISprite_Path_Avatar);
}

void RoleModel::SetHeadImage(const Handle<Image>& image, int id) {
    const auto head = GetHeadIconSprite(id);
    image->SetSprite(head);
    image->SetEnabled(bool(head));  // an image without a picture would be a white square
}

std::vector<int> RoleModel::GetHeadIconID() {
    std::vector<int> ids;
    for (const auto& [id, head] : HeadIconManager::Instance()->GetAllDataDict())
        if (head->GetDisplay()) ids.push_back(id);
    return ids;
}

void RoleModel::ReceivePlayerHeadIcon(const Msg::HeadInfoS2C& heads) {
    // The message replaces the whole list, including a portrait that SetSubHead added, so that one
    // has to be added again below while the subscription runs.
    HeadID.clear();
    for (const auto& [id, unlocked] : heads.Unlocked) HeadID.push_back(id);
    if (const auto shop = Model<ShopModel>(); shop && shop->IsSubscribed()) SetSubHead(true);
}

int RoleModel::GetSubHeadId() {
    // If several rows are marked for subscribers, the first one in the table's order is taken.
    for (const auto& [id, head] : HeadIconManager::Instance()->GetAllDataDict())
        if (head->GetSubscribeUse()) return id;
    return -1;
}

void RoleModel::SetSubHead(bool isSub) {
    const int id = GetSubHeadId();
    if (!isSub) std::erase(HeadID, id);
    // HasHead prevents a second entry when the server has already listed this portrait; -1 means
    // that there is none to add.
    if (isSub && id != -1 && !HasHead(id)) HeadID.push_back(id);
}

// ---- Tables ----

void RoleModel::InitBuffStateData() {
    effect.Sort(EffectManager::Instance()->GetAllDataDict(), &Ovren::GDS::Effect::GetEffectType);
}

void RoleModel::InitPlayerLanguage() {
    language.Sort(LanguageSetManager::Instance()->GetAllDataDict(), &Ovren::GDS::LanguageSet::GetType);
}

std::vector<int> RoleModel::GetSetID() {
    const auto config = AppConfig::Instance();
    std::vector<int> ids;
    for (const auto& [id, entry] : SystemSetManager::Instance()->GetAllDataDict())
        if (id != kGiftCodes || (config && config->ShowCDK)) ids.push_back(id);
    return ids;
}

void RoleModel::GetPlayerTgC2S(Delegate<void(const Ref<Msg::PlayerTgS2C>&)> action) {
    FetchFromServer<Msg::PlayerTgS2C>(Msg::PlayerTgC2S{}, std::move(action));
}

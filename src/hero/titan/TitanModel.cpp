#include "hero/titan/TitanModel.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/screen/EffectModel.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "gds/HeroNew.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanLevelUp.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanSkin.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kEnergyWithoutRow = 20;

int HangarBlock() { return Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Assembly); }

void AddTo(TitanModel::Effects& sums, int id, int value) { sums.Set(id, value + (sums.Contains(id) ? sums[id] : 0)); }

std::string ValueOfPair(const std::vector<int32_t>& effect) {
    return Model<EffectModel>()->GetEffectValueForType(effect.at(0), effect.at(1));
}

}  // namespace

void TitanModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&TitanModel::InitTitanInfo);
    RegisterWebSocketHandler(&TitanModel::UpdateTitanInfo);
    RegisterWebSocketHandler(&TitanModel::UpdateTitanEquip);
    RegisterWebSocketHandler(&TitanModel::UpdatePower);
    RegisterWebSocketHandler(&TitanModel::UpdateEnergy);
}

void TitanModel::InitTitanInfo(const Ref<Msg::TitanInfo>& info) {
    if (const auto city = CityManager::GetInstance())
        if (const auto land = city->GetMainPlainLandByBlockId(HangarBlock()); land && land->baseBuilding)
            land->baseBuilding->ShowUpgradeEffectGo();
    const int level = titanData ? titanData->level : info->level;
    titanData = info;
    ForgetEquipment(*info);
    for (const auto& piece : info->Equips) UpateTitanEquipment(piece, /*IsInit=*/true);
    ResetMaxEnergy();
    InitTitanSkins();
    InitTitanSkinData(*info);
    OvrenEventManager::SendMessage(EventName::UpdataTitanEquipList);
    OvrenEventManager::SendMessage(EventName::UpdateTitanExp, info->level != level);
    OvrenEventManager::SendMessage(EventName::UpdataTitanPower);
}

void TitanModel::UpdateTitanInfo(const Msg::UpdateTitanData& news) {
    if (!titanData) return;
    const bool isNewLevel = std::exchange(titanData->level, news.level) != news.level;
    if (isNewLevel) ResetMaxEnergy();
    titanData->exp = news.exp;
    OvrenEventManager::SendMessage(EventName::UpdateTitanExp, isNewLevel);
}

void TitanModel::UpdatePower(const Msg::UpdateTitanPower& news) {
    if (!titanData) return;
    titanData->power = news.power;
    OvrenEventManager::SendMessage(EventName::UpdataTitanPower);
}

void TitanModel::UpdateEnergy(const Msg::UpdateTitanEnergy& news) {
    if (!titanData) return;
    titanData->energy = news.energy;
    titanData->lastRecoverTime = news.lastRecoverTime;
}

void TitanModel::ResetMaxEnergy() {
    const Level row = GetLevelRow();
    if (!row) return void(maxEnergy = kEnergyWithoutRow);
    for (const auto& effect : row->GetEffect())
        if (effect.at(0) == EffectId::TITANENERGYEFFECT) maxEnergy = effect.at(1);
}

std::string TitanModel::HowToWake() {
    const int level = BuildingInfoModel::GetBuildingTypeForId(BuildType::Assembly)->GetUnlockLV();
    const bool canWake = Model<BuildingInfoModel>()->GetShipLevel() >= level;
    return canWake ? Word("TitanEditingTips0") : Word("TitanEditingTips1", {level});
}

int TitanModel::TitanEnergyRefreshTime() { return ServerConfigManager::Instance()->GetTitanEnergyRecoveryTime() * 60; }

TitanModel::Level TitanModel::GetLevelRow(int above) const {
    return titanData ? TitanLevelUpManager::Instance()->GetDataByID(titanData->level + above) : nullptr;
}

void TitanModel::ShowIcon(const Handle<Image>& image) {
    if (const auto hero = HeroNewManager::Instance()->GetDataByID(TITANID))
        image->SetSprite(HeroModel::GetIcon(hero->GetIcon()));
}

void TitanModel::ShowOwnIcon(const Handle<Image>& image) const {
    image->SetSprite(HeroModel::GetIcon(GetCurTitanSkinData()->GetIcon()));
}

// ---- Attributes ----

TitanModel::Effects TitanModel::GetTitanEquipAttr() const {
    Effects sums;
    for (const Piece& piece : titanPutEquipment)
        if (piece)
            for (const auto& effect : piece->EquipMsg->effects) AddTo(sums, effect->effectId, effect->value);
    return sums;
}

TitanModel::Effects TitanModel::GetTitanInfoAttr() const {
    if (!titanData) return {};
    Effects sums = GetTitanEquipAttr();
    if (const Level row = GetLevelRow())
        for (const auto& effect : row->GetEffect()) AddTo(sums, effect.at(0), effect.at(1));
    return sums;
}

// Returns lines with the name of an attribute and its values at both levels. The effects of both table rows must have
// the same order, because they are compared by index.
TitanModel::Lines TitanModel::TitanAttr(const Level& levelUp, const Level& nextLevUp) {
    if (!levelUp) return {};
    Lines lines{
        {Word("Attribute.Attack"), std::to_string(levelUp->GetAtt()),
         nextLevUp ? std::to_string(nextLevUp->GetAtt()) : ""},
        {Word("TipsTitle7"), std::to_string(levelUp->GetHp()), nextLevUp ? std::to_string(nextLevUp->GetHp()) : ""}};
    const auto& now = levelUp->GetEffect();
    const auto next = nextLevUp ? nextLevUp->GetEffect() : std::vector<std::vector<int32_t>>();
    for (size_t i = 0; i < std::max(now.size(), next.size()); ++i)
        if (const auto effect = EffectManager::Instance()->GetDataByID((i < now.size() ? now : next)[i].at(0)))
            lines.push_back({Word(effect->GetName()), i < now.size() ? ValueOfPair(now[i]) : "",
                             i < next.size() ? ValueOfPair(next[i]) : ""});
    return lines;
}

TitanModel::Lines TitanModel::TitanLevelUpAttr(const Level& levelUp, const Level& nextLevUp) {
    if (!levelUp || !nextLevUp) return {};
    Lines lines{{Word("Attribute.Attack"), std::to_string(nextLevUp->GetAtt() - levelUp->GetAtt()), ""},
                {Word("TipsTitle7"), std::to_string(nextLevUp->GetHp() - levelUp->GetHp()), ""}};
    const auto &now = levelUp->GetEffect(), &next = nextLevUp->GetEffect();
    for (size_t i = 0; i < std::min(now.size(), next.size()); ++i) {
        const int id = now[i].at(0), gain = next[i].at(1) - now[i].at(1);
        if (const auto effect = EffectManager::Instance()->GetDataByID(id); effect && gain > 0)
            lines.push_back({Word(effect->GetName()), ValueOfPair({id, gain}), ""});
    }
    return lines;
}

TitanModel::Lines TitanModel::GetLevelLines() const {
    Lines lines = TitanAttr(GetLevelRow(), nullptr);
    if (!lines.empty()) lines.insert(lines.begin(), {Word("UI.LevelNumber"), Word("UI.Level", {titanData->level}), ""});
    return lines;
}

// Uses items for the titan's experience. While the player keeps a finger on an item, this is called again and again,
// without waiting for the responses.
void TitanModel::OnLevelUp(int id, int count, Delegate<void()> answered) {
    Msg::AddTitanExp request;
    request.items.Set(id, count);
    const auto take = [answered](const Msg::Result& answer) {
        answered();
        if (answer.errorCode >= 1) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::AddTitanExp, request, take,
                                                            /*isBlock=*/true);
}

void TitanModel::OnLevelUp(const std::vector<ItemInfoEntity>& entities) {
    Msg::AddTitanExp request;
    for (const ItemInfoEntity& entity : entities) AddTo(request.items, entity.id, entity.count);
    SendOrder(request, {});
}

// ---- Skins ----

void TitanModel::InitTitanSkins() {
    if (!TitanSkins.empty()) return;
    for (const auto& [id, row] : TitanAppearanceManager::Instance()->GetAllDataDict())
        TitanSkins[id] = MakeRef<TitanSkin>(row);
    UpdateAllTitanSkins();
}

void TitanModel::InitTitanSkinData(const Msg::TitanInfo& titan) {
    TitanSkinChange(titan.curSkin);
    for (const auto& [id, time] : titan.skins) {
        const auto skin = GetTitanSkin(id);
        if (!skin || !skin->UpdateTime(time)) continue;
        skin->UpdateState();
        OvrenEventManager::SendMessage(EventName::TitanSkin_Active);
    }
}

void TitanModel::TitanSkinChange(int curSkinID) {
    if (curSkinID == CurTitanSkin) return;
    const bool looksDifferent = CurTitanSkin > 0 || curSkinID != TitanDefaultSkin();
    const int before = GetCurTitanSkin();
    CurTitanSkin = curSkinID;
    UpdateTitanSkins(before);
    UpdateTitanSkins(GetCurTitanSkin());
    OvrenEventManager::SendMessage(EventName::TitanSkin_Change);
    if (looksDifferent) ChangeCityModel();
}

void TitanModel::ChangeCityModel() {
    const auto city = CityManager::GetInstance();
    if (!city) return;
    const int block = HangarBlock();
    if (const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block))
        city->CreateBuilding(block, row, /*isCreate=*/true, /*isInstant=*/true);
}

int TitanModel::TitanDefaultSkin() const {
    if (defaultSkin != kNoSkin) return defaultSkin;
    for (const auto& [id, row] : TitanAppearanceManager::Instance()->GetAllDataDict())
        if (row->GetIsDefault()) return defaultSkin = id;
    return defaultSkin = 0;
}

Ref<Ovren::GDS::TitanAppearance> TitanModel::GetCurTitanSkinData() const {
    return TitanAppearanceManager::Instance()->GetDataByID(GetCurTitanSkin());
}

Ref<Ovren::GDS::TitanAppearance> TitanModel::GetDisplayTitanSkinData() const {
    return TitanAppearanceManager::Instance()->GetDataByID(SetDisplayTitanSkinID == kNoSkin ? GetCurTitanSkin()
                                                                                            : SetDisplayTitanSkinID);
}

int TitanModel::SkinOfItem(int item) {
    for (const auto& [id, skin] : TitanAppearanceManager::Instance()->GetAllDataDict()) {
        const auto items = ItemQuickUseManager::Instance()->GetDataByID(skin->GetQuickUseId());
        if (items && std::ranges::count(items->GetQucikUseItem(), item) > 0) return id;
    }
    return kNoSkin;
}

Ref<TitanSkin> TitanModel::GetTitanSkin(int id) const {
    const auto skin = TitanSkins.find(id);
    return skin == TitanSkins.end() ? nullptr : skin->second;
}

int TitanModel::GetActiveTime(int id) const {
    const auto skin = GetTitanSkin(id);
    return skin ? skin->GetTime() : TitanSkin::kNever;
}

void TitanModel::UpdateTitanSkins(int id) {
    if (const auto skin = GetTitanSkin(id)) skin->UpdateState();
}

void TitanModel::UpdateAllTitanSkins() {
    for (const auto& [id, skin] : TitanSkins) skin->UpdateState();
}

void TitanModel::OnChangeTitanSkin(int id) { SendOrder(Msg::ChangeTitanSkin{.skinId = id}, {}); }

void TitanModel::ShowModel() {
    const auto hero = HeroNewManager::Instance()->GetDataByID(TITANID);
    if (!hero) return;
    UIManager::GetModelObject();  // creates the model viewer, which receives the events below, if the scene has none
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    OvrenEventManager::SendMessage(EventName::Display_Model, hero);
}

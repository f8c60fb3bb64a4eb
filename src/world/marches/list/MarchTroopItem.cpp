#include "world/marches/list/MarchTroopItem.h"

#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/Countdown.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "gds/HeroNew.h"
#include "gds/MarchingState.h"
#include "gds/TitanAppearance.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/model/WorldItemModel.h"

BIND(MarchTroopItem, iconImage, operaImage, timerImage, titanImage, desText, timerText, OnDefault, OnTroopItemSelect)

namespace {

enum MarchButton { kNoButton = 0, kRecallButton = 1, kDetailsButton = 2, kSpeedUpButton = 3 };
constexpr int kPlainText = 1;  // TextType in the table MarchingState for a text without a tile
constexpr std::string_view kNoOwnIcon = "Icon-001";

void ShowFromAtlas(Image& image, const std::string& name, const char* atlas = AssetManager::Atlas_Main) {
    image.SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(name, atlas));
}

bool Stands(const Msg::MarchRecord& march) {
    return march.march_state == Msg::MarchState::Occupy || march.march_state == Msg::MarchState::Wait;
}

}  // namespace

void MarchTroopItem::ChangeData(const Ref<Msg::MarchRecord>& record) {
    if (!SelfMarchRecord || !record || SelfMarchRecord->id != record->id) preState = kNoState;
    SelfMarchRecord = record;
    if (!record) return;
    maxTime = static_cast<float>(record->endTime - record->startTime);
    totalMaxTime = static_cast<float>(record->originalEndTime - record->startTime);
    Redress();
    UpdateMarchItemState();
    if (Model<PlayerInfoModel>()->GetFTE()) Follow();
}

void MarchTroopItem::ChangeData(int, const Value&) {
    preState = kNoState;
    UpdateMarchItemState();
}

// ---- Time ----

void MarchTroopItem::OnEnable() { Redress(); }
void MarchTroopItem::OnDisable() { preState = kNoState; }

void MarchTroopItem::OnFrame() { Redress(); }

// Returns how many seconds of the planned duration have passed. Time that items have saved counts as passed.
double MarchTroopItem::Covered() const { return totalMaxTime - maxTime + SecondsSince(SelfMarchRecord->startTime); }

void MarchTroopItem::Redress() {
    if (!SelfMarchRecord) return;
    timerImage->SetFillAmount(totalMaxTime > 0 ? Covered() / totalMaxTime : 1);
    const int left = Countdown::Until(SelfMarchRecord->endTime).Left();
    timerText->SetText(left > 0 ? OvrenUtils::GetHoursString(left) : "");
}

void MarchTroopItem::GetMarchTroopGrid(int& x, int& y) const {
    const Msg::WPoint& to = *SelfMarchRecord->toPoint;
    x = to.x;
    y = to.y;
    if (Stands(*SelfMarchRecord) || maxTime <= 0) return;
    const Msg::WPoint& from = *SelfMarchRecord->fromPoint;
    const float part = std::clamp(static_cast<float>(Covered()) / maxTime, 0.f, 1.f);
    x = static_cast<int>(static_cast<float>(from.x) + static_cast<float>(to.x - from.x) * part);
    y = static_cast<int>(static_cast<float>(from.y) + static_cast<float>(to.y - from.y) * part);
}

void MarchTroopItem::Follow(Delegate<void()> then) const {
    Msg::WPoint tile;
    GetMarchTroopGrid(tile.x, tile.y);
    if (const auto& map = WorldMapManager::Instance()) map->AutoFollowTroop(SelfMarchRecord, tile, std::move(then));
}

// ---- The march's current state ----

Ref<Ovren::GDS::MarchingState> MarchTroopItem::StateRow() const {
    if (!SelfMarchRecord) return nullptr;
    return MarchingStateManager::Instance()->GetDataByID(WorldDataManager::Instance()->GetMapMarchTypeId(
        SelfMarchRecord->march_type, SelfMarchRecord->march_state, SelfMarchRecord->isRally));
}

void MarchTroopItem::UpdateMarchItemState() {
    if (!SelfMarchRecord || static_cast<int>(SelfMarchRecord->march_state) == preState) return;
    preState = static_cast<int>(SelfMarchRecord->march_state);
    const auto state = StateRow();
    if (!state)
        return OvrenDebug::LogWarning(fmt::format("MarchingState not exist!{}_{}",
                                                  Msg::NameOf(SelfMarchRecord->march_type),
                                                  Msg::NameOf(SelfMarchRecord->march_state)));
    operaImage->Owner().SetActive(state->GetMarchButton() != kNoButton);
    switch (state->GetMarchButton()) {
        case kSpeedUpButton: ShowFromAtlas(*operaImage, "Main_btn_FinishNow"); break;
        case kDetailsButton: ShowFromAtlas(*operaImage, "UI_btn_Search", AssetManager::Atlas_Common); break;
        case kRecallButton: ShowFromAtlas(*operaImage, "Main_btn_Back"); break;
    }
    ShowIcon(*state);
    Values place;
    if (state->GetTextType() != kPlainText) place = {SelfMarchRecord->toPoint->x, SelfMarchRecord->toPoint->y};
    desText->SetText(LocalizationMgr::GetTextForKey(state->GetTextID(), place));
    InitTitanImage();
}

void MarchTroopItem::ShowIcon(const Ovren::GDS::MarchingState& state) {
    if (state.GetIcon() != kNoOwnIcon) return ShowFromAtlas(*iconImage, state.GetIcon());
    if (SelfMarchRecord->march_type != Msg::MarchType::Collect) return;
    if (const auto deposit = CollectPointManager::Instance()->GetDataByID(SelfMarchRecord->cid))
        ShowFromAtlas(*iconImage, ResourceModel::GetMainUIResourceIconName(deposit->GetDropId()));
}

void MarchTroopItem::InitTitanImage() {
    const bool hasTitan = SelfMarchRecord->titanType == 1;
    if (titanImage) titanImage->Owner().SetActive(hasTitan);
    if (!hasTitan) return;
    if (const auto skin = Model<TitanModel>()->GetCurTitanSkinData())
        iconImage->SetSprite(RoleModel::GetHeadIconSprite(skin->GetIcon()));
    if (!titanImage) return;
    if (const auto hero = HeroNewManager::Instance()->GetDataByID(TitanModel::TITANID))
        titanImage->SetSprite(RoleModel::GetHeadIconSprite(hero->GetHeadIcon()));
}

// ---- Taps ----

void MarchTroopItem::OnDefault() { HandlerItemData(); }

void MarchTroopItem::OnTroopItemSelect() {
    const auto state = StateRow();
    if (!state) return;
    const Msg::MarchRecord& march = *SelfMarchRecord;
    switch (state->GetMarchButton()) {
        case kRecallButton: return Recall(march);
        case kDetailsButton:
            if (march.march_type == Msg::MarchType::YuanSolider)
                return Model<WorldItemModel>()->GetGarrisonDetail(march.toPoint, false, false);
            return Model<WorldItemModel>()->GetRallyDetail(march.id, false, false);
        case kSpeedUpButton:
            return Follow(
                [id = march.id] { WorldDataManager::Instance()->InitMarchSpeedUp(id, MarchSpeed_Item_Marching); });
    }
}

void MarchTroopItem::Recall(const Msg::MarchRecord& march) {
    const std::string id = march.id;
    if (!Stands(march)) return WorldDataManager::Instance()->InitMarchSpeedUp(id, MarchSpeed_Item_Retreat);
    Values texts;
    for (const char* key : {"Tips.MarchBack", "Title.MarchBack", "MapButton.Recall", "Btn.Cancel"})
        texts.push_back(LocalizationMgr::GetTextForKey(key));
    UIManager::OpenConfirmPopupWithTwoButtonUi(texts, [id] { Model<WorldItemModel>()->OnMarchRetreat(id, 0); });
}

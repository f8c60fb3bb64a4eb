#include "alliance/services/AllianceGiftUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueGiftLevel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceGiftUi, LevelText, ExpText, ExpSlider, GiftLevelObj, NoGiftObj, LevelGiftImage, LevelGiftText,
     levelGiftButton, getAllButton, clearButton, emptyGroup, LoopScroll, GetLevelGift, OpenTips, GetAllGift,
     ClearOutTime, OpenHelpDetail)
TEMPLATES(AllianceGiftUi, "AllianceGift")

namespace {
constexpr int kGiftHelp = 12;
enum RewardState { kWaits = 1, kTaken = 2 };
}  // namespace

void AllianceGiftUi::InitUIData(const Values&) {
    AddEventHandler(EventName::AllianceGift_Update, &AllianceGiftUi::Refresh);
    RegisterHandler();
    Refresh();
    Model<AllianceModel>()->AskGiftList();
}

void AllianceGiftUi::Refresh() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceInfo& alliance = *model->GetAllianceInfo();
    isAsking_ = false;

    const int level = std::max(alliance.giftLv, 1);
    LevelText->SetText(LocalizationMgr::GetTextForKey("UI.ExpiredGiftLevel", {level}));
    if (const auto row = LeagueGiftLevelManager::Instance()->GetDataByID(level)) {
        ExpText->SetText(fmt::format("{}/{}", OvrenUtils::GetStrForNumber(int64_t{model->GetGiftExp()}),
                                     OvrenUtils::GetStrForNumber(int64_t{row->GetNeedExp()})));
        ExpSlider->SetValue(static_cast<double>(model->GetGiftExp()) / std::max(row->GetNeedExp(), 1));
    }
    levelGiftButton->SetActive(alliance.giftLvlRewardState == kWaits);
    ShowCurBox(alliance.giftLvlRewardState == kTaken || level == 1 ? level + 1 : level);

    const auto &open = model->GetOpenGifts(), &expired = model->GetExpiredGifts();
    getAllButton->SetActive(!open.empty());
    clearButton->SetActive(!expired.empty());
    emptyGroup->SetActive(open.empty() && expired.empty());
    AllianceModel::Gifts gifts = open;
    gifts.insert(gifts.end(), expired.begin(), expired.end());
    FillCells(LoopScroll, gifts);
}

void AllianceGiftUi::ShowCurBox(int level) {
    const auto row = LeagueGiftLevelManager::Instance()->GetDataByID(level);
    const auto gift = row ? LeagueGiftManager::Instance()->GetDataByID(row->GetGiftId()) : nullptr;
    GiftLevelObj->SetActive(bool(gift));
    NoGiftObj->SetActive(!gift);
    box_ = gift ? gift->GetID() : 0;
    if (!gift) return;
    LevelGiftImage->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(gift->GetIcon(), AssetManager::Atlas_Alliance_Setting));
    LevelGiftText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {level}));
}

void AllianceGiftUi::OpenTips() {
    const auto gift = LeagueGiftManager::Instance()->GetDataByID(box_);
    if (!gift) return;
    ShowItemInfoTips::Show(ShowItemTipsEntity::At(*LevelGiftImage->Owner().Rect(), AllianceModel::GetGiftContents(box_),
                                                  LocalizationMgr::GetTextForKey(gift->GetName())));
}

void AllianceGiftUi::GetLevelGift() { Model<AllianceModel>()->GetLevelGift(); }
void AllianceGiftUi::GetAllGift() {
    if (!std::exchange(isAsking_, true)) Model<AllianceModel>()->GetAllGift();
}
void AllianceGiftUi::ClearOutTime() {
    if (!std::exchange(isAsking_, true)) Model<AllianceModel>()->ClearOutIime();
}
void AllianceGiftUi::OpenHelpDetail() { OpenHelp(kGiftHelp); }

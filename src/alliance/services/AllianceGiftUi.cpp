/*
 * Shows the alliance's gift level, the box that belongs to it, and the list of presents.
 * InitUIData shows the name and level, registers its callbacks and asks AllianceModel for the
 * list. When the list has arrived, the model sends AllianceGift_Update, and Refresh redraws the
 * window from the model's data. The buttons for all presents and for expired ones go through the
 * model too, so their results come back by the same event.
 */
#include "alliance/services/AllianceGiftUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueGiftLevel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceGiftUi, NameText, CanGetEffect, LevelText, ExpText, ExpSlider, GiftLevelObj, NoGiftObj, LevelGiftImage,
     LevelGiftText, levelGiftButton, getAllButton, clearButton, emptyGroup, LoopScroll, GetLevelGift, OpenTips,
     GetAllGift, ClearOutTime)

namespace {
enum RewardState { kWaits = 1, kTaken = 2 };
}  // namespace

void AllianceGiftUi::InitUIData(const Values&) {
    const auto model = Model<AllianceModel>();
    const int level = model->GetAllianceInfo()->giftLv;
    NameText->SetText(model->GetAllianceAllName());
    LevelText->SetText(Word("UI.ExpiredGiftLevel", {level}));
    levelGiftButton->SetActive(false);
    // Without a row for the level, the window neither registers callbacks nor asks for the list.
    if (!LeagueGiftLevelManager::Instance()->GetDataByID(level)) return LogError("LeagueGiftLevel 不包含id：{}", level);
    // The handler is registered before Ask, so that the event for the first answer is not missed.
    AddEventHandler(EventName::AllianceGift_Update, &AllianceGiftUi::Refresh);
    model->RegisterDataNotify({this, &AllianceGiftUi::ShowLevel});
    model->Follow({this, &AllianceGiftUi::Ask});
    Ask();
}

void AllianceGiftUi::Ask() { Model<AllianceModel>()->AskGiftList(); }

// Shows the gift level, which may rise when presents are opened.
void AllianceGiftUi::ShowLevel() {
    const auto model = Model<AllianceModel>();
    const int level = model->GetAllianceInfo()->giftLv, state = model->GetAllianceInfo()->giftLvlRewardState;
    LevelText->SetText(Word("UI.ExpiredGiftLevel", {level}));
    levelGiftButton->SetActive(state == kWaits);
    CanGetEffect->SetActive(state == kWaits);
    // Once the reward of this level is taken, the box of the next level is shown: level 3 with
    // kTaken shows box 4, but with kWaits box 3. Level 1 shows box 2 in each state.
    ShowCurBox(state == kTaken || level <= 1 ? level + 1 : level);
    // A data notification can come before the first gift list; the progress is then left as it is.
    if (const auto row = LeagueGiftLevelManager::Instance()->GetDataByID(level); row && model->GiftListData()) {
        const int exp = model->GiftListData()->exp;
        ExpText->SetText(OvrenUtils::OutOf(exp, row->GetNeedExp()));
        // The cast keeps the fraction, so 50 of 200 gives 0.25, and the lower bound of 1 prevents
        // a division by zero.
        ExpSlider->SetValue(static_cast<double>(exp) / std::max(row->GetNeedExp(), 1));
    }
}

void AllianceGiftUi::Refresh() {
    const auto model = Model<AllianceModel>();
    ShowLevel();
    getAllButton->SetActive(model->HasOpenGifts());
    clearButton->SetActive(model->HasExpiredGifts());
    emptyGroup->SetActive(!model->HasOpenGifts() && !model->HasExpiredGifts());
    FillCells(LoopScroll, model->GetGifts());
}

// Finds the box in two steps: the level's row in LeagueGiftLevel gives the id of a row in
// LeagueGift. If either is missing, the notice replaces the box.
void AllianceGiftUi::ShowCurBox(int level) {
    const auto row = LeagueGiftLevelManager::Instance()->GetDataByID(level);
    const auto gift = row ? LeagueGiftManager::Instance()->GetDataByID(row->GetGiftId()) : nullptr;
    GiftLevelObj->SetActive(bool(gift));
    NoGiftObj->SetActive(!gift);
    // Also reset to 0, so that OpenTips and GetLevelGift don't go on using the box shown before.
    box_ = gift ? gift->GetID() : 0;
    // Only a broken reference is logged. A level without a row is no error here, since ShowLevel
    // also asks for the level after the current one.
    if (row && !gift) LogError("{} is not in LeagueGift", row->GetGiftId());
    if (!gift) return;
    LevelGiftImage->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(gift->GetIcon(), AssetManager::Atlas_Alliance_Setting));
    LevelGiftText->SetText(Word(gift->GetName()));
}

void AllianceGiftUi::OpenTips() {
    const auto gift = LeagueGiftManager::Instance()->GetDataByID(box_);
    if (!gift) return;
    const auto tips = ShowItemTipsEntity::At(*LevelGiftImage->Owner().Rect(), AllianceModel::GetGiftContents(box_),
                                             Word(gift->GetName()));
    tips->direction = TipsDirection::Horizontal;
    ShowItemInfoTips::Show(tips);
}

void AllianceGiftUi::GetLevelGift() {
    // The id is copied when the button is pressed, because ShowLevel may have moved box_ to the
    // next level's box before the answer comes. The window of rewards is filled from the tables,
    // not from the answer.
    SendOrder(Msg::GetAllianceGiftLvlReward{},
              [box = box_] { UIManager::OpenRewardsTips(AllianceModel::GetGiftContents(box)); });
}

void AllianceGiftUi::GetAllGift() { Model<AllianceModel>()->GetAllGift(); }
void AllianceGiftUi::ClearOutTime() { Model<AllianceModel>()->ClearOutIime(); }

/*
 * Tells the player how a fight against a monster or boss ended and, after a victory, what it
 * brought. InitData fills the notice from the pushed battle and then may ask the server for the
 * report that a mail refers to. The answer comes later, when ShowFinds lists the items and, if the
 * place is in view, lets icons fly from there. The battle is kept for all these steps and for the
 * tap.
 */
#include "world/features/monsters/MonsterSlideTip.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/scene/props/GainRes.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "gds/Boss.h"
#include "gds/ItemNew.h"
#include "gds/Monster.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "social/mail/MailModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"

static constexpr int kIconsOfAKind = 3;  // maximum number of flying icons for one kind of items

// The call runs during static initialisation, so this kind of notice is registered without a call
// from elsewhere.
static const bool isMonsterTipKnown = SlideTipManager::AddKind<MonsterSlideTip>(SlideTipType::Monster);

void MonsterSlideTip::InitData(const Values& parameters) {
    // Gives null if the parameter is something else; the notice then stays unfilled and ignores
    // taps.
    battle = parameters[0].Maybe<Ref<Msg::PushWorldMarchBattle>>();
    if (!battle) return;
    const bool isWon = battle->result == 1;
    Item->SetBgImageByIndex(isWon ? SlideTipItem_BG_Win : SlideTipItem_BG_Failure);
    Item->SetTitle(Word(isWon ? "Content101" : "Content102"), Color{0, 1, 0, 1});
    Item->SetheadImageByIndex(SlideTipItem_Head_Monster);
    Item->SetDes(Describe());
    Item->OnEnter();
    if (isWon) FetchFinds();
}

// The push doesn't say what the player has found, but the report in the mail does. It has arrived before.
void MonsterSlideTip::FetchFinds() {
    // Besides finding the mail, the point is needed later: ShowFinds uses it without a check, so
    // no request may go out without one.
    if (battle->attackType != 1 || !battle->point) return;
    if (const auto mail = Model<MailModel>()->FindHuntReport(*battle->point))
        FetchFromServer<Msg::MonsterReport>(Msg::LookMonsterReport{mail->mail->ContentTargetId},
                                            {this, &MonsterSlideTip::ShowFinds}, /*isBlock=*/false);
}

// Lists what the player has found. If the place of the fight is in view, the items also jump out of it and fly to where
// the player has them.
void MonsterSlideTip::ShowFinds(const Ref<Msg::MonsterReport>& report) {
    if (!Item || !Item->Owner().IsActive() || report->ErrorCode > 0) return;  // the notice may have left
    // Items and extra items are listed one after the other and not merged, so an id that is in
    // both appears twice.
    Values finds;
    for (const auto* items : {&report->items, &report->extraitems})
        for (const auto& [id, count] : *items) finds.push_back(ItemInfoEntity::Of(id, count));
    Item->ShowFinds(finds);

    const auto world = WorldMapManager::Instance();
    // From here on, only the flying icons are at stake; the list is already complete if one of
    // these checks ends the method.
    if (!world || !world->IsViewLevel1()) return;
    const Vector3 place = Camera::Main()->WorldToScreen(MapGridManager::Grid2Point(*battle->point));
    if (place.x < 0 || place.y < 0 || place.x > Screen::Width() || place.y > Screen::Height()) return;
    GainRes::Flight flight{.from = {place.x, place.y, 0},
                           .atlas = AssetManager::Atlas_Item,
                           .burstTime = 0.9f,
                           .homeTime = 0.8f,
                           .shortestBurst = 60,
                           .ease = Ease::OutCubic};
    // One flight is reused for all icons; only the picture, the target and the delay change.
    for (const Value& find : finds) {
        const auto& item = *find.As<Ref<ItemInfoEntity>>();
        const auto row = ItemNewManager::Instance()->GetDataByID(item.id);
        // An item without a row has no icon to fly, but stays in the list.
        if (!row) continue;
        flight.sprite = row->GetIcon();
        flight.to = OvrenUtils::GetTipRewardTargetPosition(row->GetFlyDir());
        for (int i = 0; i < std::min(item.count, kIconsOfAKind); ++i) {
            GainRes::Launch(Item->Owner().Parent(), flight);
            // The delay grows across all kinds, so the icons leave one by one. Counts of 5 and 2
            // give 3 + 2 = 5 icons, the last 0.24 seconds after the first.
            flight.delay += 0.06f;
        }
    }
}

std::string MonsterSlideTip::Describe() const {
    const auto named = [](int level, const std::string& name) {
        return Word("UI.MonsterAndGatherNameShow", {level, name});
    };
    // Serves the tables of monsters and bosses alike, because both have a rank and a name. A
    // missing row gives level 0 and an empty name instead of a crash.
    const auto byRow = [&](const auto& row) {
        return row ? named(row->GetRank(), Word(row->GetName())) : named(0, "");
    };
    // A name in the push takes precedence over the tables, but comes without a level, so 0 is
    // passed.
    if (!battle->desName.empty()) return named(0, battle->desName);
    switch (OvrenUtils::GetGameDataTypeById(battle->desType)) {
        case GameDataType::World_Monster: return byRow(MonsterManager::Instance()->GetDataByID(battle->desCid));
        case GameDataType::World_Monster_Boss:
        case GameDataType::World_GroupBoss_Smaller:
        case GameDataType::World_GroupBoss: return byRow(BossManager::Instance()->GetDataByID(battle->desCid));
        default: return named(0, "");
    }
}

void MonsterSlideTip::SlideClick() {
    if (!battle) return;
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(battle->desType);
    if (kind == GameDataType::World_Monster || kind == GameDataType::World_Monster_Boss ||
        kind == GameDataType::World_GroupBoss_Smaller)
        UIManager::OpenMenuUI(UIName::UI_Mail, {MailTypeMonster});
}

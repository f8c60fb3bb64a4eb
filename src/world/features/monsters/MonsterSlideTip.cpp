#include "world/features/monsters/MonsterSlideTip.h"

#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "social/mail/MailData.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

static const bool isMonsterTipKnown = SlideTipManager::AddKind<MonsterSlideTip>(SlideTipType::Monster);

void MonsterSlideTip::InitData(const Values& parameters) {
    battle = parameters[0].Maybe<Ref<Msg::PushWorldMarchBattle>>();
    if (!battle) return;
    const bool isWon = battle->result == 1;
    Item->SetBgImageByIndex(isWon ? SlideTipItem_BG_Win : SlideTipItem_BG_Failure);
    Item->SetTitle(Word(isWon ? "Content101" : "Content102"), Color{0, 1, 0, 1});
    Item->SetheadImageByIndex(SlideTipItem_Head_Monster);
    Item->SetDes(Describe());
    Item->OnEnter();
}

std::string MonsterSlideTip::Describe() const {
    const auto named = [](int level, const std::string& name) {
        return Word("UI.MonsterAndGatherNameShow", {level, name});
    };
    const auto byRow = [&](const auto& row) {
        return row ? named(row->GetRank(), Word(row->GetName())) : named(0, "");
    };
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

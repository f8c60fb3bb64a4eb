#include "world/marches/list/BattleSlideTips.h"

#include "core/OvrenUtils.h"
#include "gds/MapBuildingType.h"
#include "social/mail/MailData.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

BIND(MarchBattleResult)

namespace {

constexpr Color kVictoryColor{0, 1, 0, 1}, kDefeatColor{1, 0, 0, 1};

const bool isBattleTipKnown = SlideTipManager::AddKind<BattleSlideTips>(SlideTipType::Battle);

}  // namespace

void MarchBattleResult::OnCreate() { SlideTipManager::Instance()->SetParent(&Owner()); }

void BattleSlideTips::InitData(const Values& parameters) {
    battle = parameters[0].Maybe<Ref<Msg::PushWorldMarchBattle>>();
    if (!battle) return;
    const bool isWon = battle->result == 1;
    const char* title =
        battle->attackType == 1 ? (isWon ? "Content101" : "Content102") : (isWon ? "Content103" : "Content104");
    Item->SetTitle(LocalizationMgr::GetTextForKey(title), isWon ? kVictoryColor : kDefeatColor);
    Item->SetBgImageByIndex(isWon ? SlideTipItem_BG_Win : SlideTipItem_BG_Failure);
    Item->SetheadImageByIndex(isWon ? SlideTipItem_Head_Battle_Win : SlideTipItem_Head_Battle_Failure);
    Item->SetDes(Describe());
    Item->OnEnter();
}

std::string BattleSlideTips::Describe() const {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(battle->desType);
    const std::string place = kind ? LocalizationMgr::GetTextForKey(kind->GetKey()) : "";
    const std::string tile =
        battle->point ? OvrenUtils::GetPos({std::to_string(battle->point->x), std::to_string(battle->point->y)}) : "";
    if (battle->attackType != 1)
        return LocalizationMgr::GetTextForKey("Msg103", {OvrenUtils::CovrtToALlName(battle->attackAlliancShortName, ""),
                                                         battle->attackName, place, tile});
    const std::string tag = OvrenUtils::CovrtToALlName(battle->desAllianceShortName, "");
    const std::string& name = battle->desName.empty() ? battle->desAllianceName : battle->desName;
    return LocalizationMgr::GetTextForKey(tag.empty() && name.empty() ? "Msg108" : "Msg101", {tag, name, place, tile});
}

void BattleSlideTips::SlideClick() { UIManager::OpenMenuUI(UIName::UI_Mail, {MailTypeBattle}); }

#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "app/SceneName.h"
#include "city/scene/BlockButtonId.h"
#include "city/scene/BlockButtonModel.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/marches/skin/PaintingUiInfo.h"
#include "world/model/WorldItemModel.h"

namespace {

using ButtonAction = BlockButtonModel::Action;

ButtonAction Opens(std::string_view window, const Values& parameters = {}) {
    return [=] { UIManager::OpenMenuUI(window, parameters); };
}

ButtonAction OpensAlone(std::string_view window, int page) {
    return [=] {
        UIManager::CloseAllUi();
        UIManager::OpenMenuUI(window, {page});
    };
}

ButtonAction Tells(const char* key) {
    return [key] { UIManager::ShowNoticeByLangueKey(key); };
}

void FinishJobNow(int block) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(block);
    if (!job) return;
    switch (job->jobType) {
        case JobType::Create_Build:
        case JobType::Upgrading_Build: return Model<BuildingInfoModel>()->InstantBuilding(block, nullptr);
        case JobType::Training_Troop: return TroopModel::InstantTraining(block);
        case JobType::Upgrading_Tech: return Model<TechModel>()->InstantUpgradingTech(job->id, block);
        case JobType::Destory_Build: return Model<BuildingInfoModel>()->InstantDestoryBuild(block);
        case JobType::Treatment: return TroopModel::ImmediatelyFinishCure();
        default:
            OvrenDebug::LogError(std::string("Unknown JobType ：") +
                                 (job->jobType == JobType::Idle ? "Idle" : "AidEvent"));
    }
}

}  // namespace

// ---- The buttons

ButtonAction BlockButtonModel::GetClickBuildButtonList(int buttonId, int blockId) const {
    switch (buttonId) {
        case BlockButtonId::Details: return OpenDetailUI(blockId);
        case BlockButtonId::Upgrade: return OpenUpgradeUI(blockId);
        case BlockButtonId::SpeedUp: return ItemSpeedup(blockId);
        case BlockButtonId::FinishNow: return MoneySpeedup(blockId);
        case BlockButtonId::Output: return OpenBaseInfo(blockId);
        case BlockButtonId::Buffs: return OpenBuffInfoUI(blockId);
        case BlockButtonId::Defence: return OpenDefenseUI(blockId);
        case BlockButtonId::Garrison: return OpenGuardHeroUI(blockId);
        case BlockButtonId::Research: return OpenResearchUI(blockId);
        case BlockButtonId::Radar: return OpenAlertUI(blockId);
        case BlockButtonId::Allies: return GuardTroop();
        case BlockButtonId::War: return AllianceWar();
        case BlockButtonId::Heal: return OpenTreatmentUI(blockId);
        case BlockButtonId::Train: return OpenRecruitUI(blockId);
        case BlockButtonId::Events: return OpenPromotionUI();
        case BlockButtonId::SignIn: return OpenSignInUI(blockId);
        case BlockButtonId::MonthCard: return OpenMonthlyCardUI();
        case BlockButtonId::Notices: return OpenNoticeUI();
        case BlockButtonId::Recruit: return OpenHeroRecruitUI();
        case BlockButtonId::Offices: return OpenHeroAppointUI();
        case BlockButtonId::FirstExpeditions:
        case BlockButtonId::SecondExpeditions:
        case BlockButtonId::ThirdExpeditions: return OpenHeroExploreUI();
        case BlockButtonId::Troops: return OpenTroopAllUI();
        case BlockButtonId::Welfare: return OpenActivityUI_Weal();
        case BlockButtonId::Looks: return OpenPaintingUI();
        case BlockButtonId::Titan: return OpenTitan();
        case BlockButtonId::TitanGear: return OpenTitanEquipment();
        case BlockButtonId::ShipGrowth: return OpenShipGrowthtUI();
        case BlockButtonId::Milestones: return OpenServerMilestone();
        case BlockButtonId::OutputOfMine:
        case BlockButtonId::FirstTitanGear:
        case BlockButtonId::SecondTitanGear:
        case BlockButtonId::OutputOfAll: return [] {};  // these buttons only close the ring
        default:
            OvrenDebug::LogError(fmt::format("GetClickBuildButtonList does not know the button {}", buttonId));
            return nullptr;
    }
}

ButtonAction BlockButtonModel::OpenDetailUI(int blockId) {
    return [blockId] {
        const bool isSpecial =
            BuildingInfoModel::GetBuildingTypeForId(GetBuildingOn(blockId)->GetType())->GetSpecialUI() == 1;
        UIManager::OpenMenuUI(isSpecial ? UIName::UI_SpecialBuildingDetail_win : UIName::UI_BuildingDetail, {blockId});
    };
}

ButtonAction BlockButtonModel::OpenUpgradeUI(int blockId) {
    return [blockId] {
        UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {blockId, GetBuildingOn(blockId)->GetID() + 1});
    };
}

ButtonAction BlockButtonModel::OpenRecruitUI(int blockId) {
    return [blockId] { UIManager::OpenMenuUI(UIName::UI_TrainTroop, {GetBuildingOn(blockId)->GetType(), blockId}); };
}

ButtonAction BlockButtonModel::MoneySpeedup(int blockId) {
    return [blockId] { FinishJobNow(blockId); };
}

ButtonAction BlockButtonModel::GuardTroop() {
    return [] {
        if (const auto player = Model<PlayerInfoModel>()->GetPlayerInfo())
            Model<WorldItemModel>()->GetGarrisonDetail(player->point, /*joint=*/false, /*jUpdate=*/false);
    };
}

ButtonAction BlockButtonModel::AllianceWar() {
    return [] {
        if (!Model<AllianceModel>()->IsInAlliance()) return UIManager::ShowNoticeByLangueKey("Tips.JoinLeagueOpen");
        UIManager::OpenMenuUI(UIName::UI_Alliance, {1});
    };
}

ButtonAction BlockButtonModel::ItemSpeedup(int blockId) { return Opens(UIName::UI_QuickUseSpeedUp, {blockId}); }
ButtonAction BlockButtonModel::OpenBaseInfo(int blockId) { return Opens(UIName::UI_ProductionDetails, {blockId}); }
ButtonAction BlockButtonModel::OpenBuffInfoUI(int blockId) { return Opens(UIName::UI_CityBuff, {blockId}); }
ButtonAction BlockButtonModel::OpenDefenseUI(int blockId) { return Opens(UIName::UI_BuildingDefense, {blockId}); }
ButtonAction BlockButtonModel::OpenGuardHeroUI(int blockId) { return Opens(UIName::UI_GarrisonHero, {blockId}); }
ButtonAction BlockButtonModel::OpenResearchUI(int blockId) { return Opens(UIName::UI_TechlabResearching, {blockId}); }
ButtonAction BlockButtonModel::OpenAlertUI(int blockId) { return Opens(UIName::UI_Radar, {blockId}); }
ButtonAction BlockButtonModel::OpenTreatmentUI(int blockId) { return Opens(UIName::UI_BuildingTreatmentUI, {blockId}); }
ButtonAction BlockButtonModel::OpenPromotionUI() { return Opens(UIName::UI_Activity, {ActivityOpenType::nromal}); }
ButtonAction BlockButtonModel::OpenSignInUI(int blockId) { return Opens(UIName::UI_SignIn7Days_win, {blockId}); }
ButtonAction BlockButtonModel::OpenMonthlyCardUI() { return Opens(UIName::UI_MonthlyCard_win); }
ButtonAction BlockButtonModel::OpenNoticeUI() { return Opens(UIName::UI_NoticeInGame_win); }
ButtonAction BlockButtonModel::OpenHeroRecruitUI() { return Opens(UIName::UI_Gacha); }
ButtonAction BlockButtonModel::OpenHeroAppointUI() { return Opens(UIName::UI_HeroAppointment); }
ButtonAction BlockButtonModel::OpenHeroExploreUI() { return Opens(UIName::UI_HeroExplore); }
ButtonAction BlockButtonModel::OpenTroopAllUI() { return Opens(UIName::UI_TroopAllDetail_win); }
ButtonAction BlockButtonModel::OpenActivityUI_Weal() { return Opens(UIName::UI_Activity, {ActivityOpenType::weal}); }
ButtonAction BlockButtonModel::OpenPaintingUI() { return Opens(UIName::UI_PaitingUI, {PainitingTab::PainitingTab_0}); }
ButtonAction BlockButtonModel::OpenTitan() { return Opens(UIName::UI_TitanInfo); }
ButtonAction BlockButtonModel::OpenTitanEquipment() { return Opens(UIName::UI_TitanEquipment); }
ButtonAction BlockButtonModel::OpenShipGrowthtUI() { return Opens(UIName::UI_ShipGrowthUI); }
ButtonAction BlockButtonModel::OpenServerMilestone() { return Opens(UIName::UI_Milestone); }

// ---- Where items come from

void BlockButtonModel::OpenOrigionUi(const Values& parameters) {
    UIManager::OpenPopupByName(UIName::UI_ItemOriginLogic_win, parameters);
}

bool BlockButtonModel::OpenItemSource(const Ovren::GDS::ItemSource& source, Action& action) {
    enum { kMonsters = 1, kCampaign, kMission, kTasks, kRecruiting, kShop, kAllianceShop };
    const int page = source.GetSource();
    bool isUsable = true;
    if (source.GetType() == kMission) isUsable = Model<ChapterModel>()->GetCurrentExpeditionId() >= page;
    if (source.GetType() == kAllianceShop) isUsable = Model<AllianceModel>()->IsInAlliance();
    switch (source.GetType()) {
        case kMonsters: action = OpenQuickFindUi(); break;
        case kCampaign:
        case kMission: action = OpenExpeditionUi(page, isUsable); break;
        case kTasks: action = OpenTaskUi(page); break;
        case kRecruiting: action = OpenGacha(page); break;
        case kShop: action = OpenShop(page); break;
        case kAllianceShop: action = OpenAllianceShop(page, isUsable); break;
        default: action = nullptr;
    }
    return isUsable;
}

ButtonAction BlockButtonModel::OpenQuickFindUi() {
    static constexpr auto kFindMonsters = static_cast<int>(QuickFindType::QuickFindType_Monster);
    return [] {
        if (App::GetGameMode() == GameMode::World) return OpensAlone(UIName::UI_QuickFind, kFindMonsters)();
        UIManager::LoadSceneForName(SceneName::StarMap, [] {
            WorldMapManager::Instance()->EnterWorld(
                [] { UIManager::OpenMenuUI(UIName::UI_QuickFind, {kFindMonsters}); });
        });
    };
}

ButtonAction BlockButtonModel::OpenExpeditionUi(int source, bool isUsable) {
    return isUsable ? OpensAlone(UIName::UI_Expedition, source) : Tells("Tips.MissionLocked");
}

ButtonAction BlockButtonModel::OpenTaskUi(int source) { return OpensAlone(UIName::UI_Task, source); }
ButtonAction BlockButtonModel::OpenGacha(int source) { return OpensAlone(UIName::UI_Gacha, source); }
ButtonAction BlockButtonModel::OpenShop(int source) { return OpensAlone(UIName::UI_Shop, source); }

ButtonAction BlockButtonModel::OpenAllianceShop(int source, bool isUsable) {
    return isUsable ? OpensAlone(UIName::UI_Alliance, source) : Tells("Tips.NotJoinLeague");
}

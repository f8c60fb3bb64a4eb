#include "tests/app/WindowParameters.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "app/VideoViewBase.h"
#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "city/bag/ShowItemTipsEntity.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/buildings/GrowthRoad.h"
#include "city/screen/City.h"
#include "city/screen/FeastUI.h"
#include "city/tech/TechModel.h"
#include "city/troops/DismissTroopUI.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Army.h"
#include "gds/BuffState.h"
#include "gds/EventQA.h"
#include "gds/EventReward.h"
#include "gds/EventStory.h"
#include "gds/FightSkill.h"
#include "gds/HeroCombo.h"
#include "gds/HeroOfficial.h"
#include "gds/LeagueAuthority.h"
#include "gds/LeagueBuilding.h"
#include "gds/LeagueShop.h"
#include "gds/LeagueTech.h"
#include "gds/Milepost.h"
#include "gds/PlotTask.h"
#include "gds/TitanEquipment.h"
#include "gds/UnlockTable.h"
#include "gds/VideoAnimation.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/combos/HeroComboItems.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/ResourceType.h"
#include "rules/BuildType.h"
#include "rules/ItemId.h"
#include "rules/MapRules.h"
#include "tests/support/OnTheMap.h"
#include "ui/windows/UIName.h"
#include "world/map/WorldDataManager.h"

namespace {

constexpr int kHero = 20010, kBarracks = 20, kHospital = 28, kMission = 101, kBusyBlock = 22, kExploration = 150;
constexpr Vector3 kMiddle{960, 540, 0};
const std::string kMarch = "1";

template <class Manager>
auto First() {
    return Manager::Instance()->GetAllDataDict().begin()->second;
}

}  // namespace

std::map<std::string_view, Values> ParametersInTheCity() {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(kHero);
    const auto skill = hero->GetFightSkill(0, /*alsoLocked=*/true);
    const Msg::PlayerInfo& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    const Handle<UIRect> element(OvrenTaskManager::GetCity()->Owner().Rect());
    const auto item = Model<BagModel>()->GetBagInfoForId(ItemId::Diamonds);
    const auto tip = ShowItemTipsEntity::At(*element, {});
    const auto exploration = MakeRef<Msg::ArchaeologysTask>(Msg::ArchaeologysTask{
        .TaskId = 1, .Hero = {kHero}, .EndTime = static_cast<int32_t>(OvrenUtils::GetCurrentSeverTime()) + 36000});
    const auto soldier = First<ArmyManager>();
    const auto talent = First<PlayerTechManager>();
    const auto film = MakeRef<VideoViewEntity>();
    film->Video = First<VideoAnimationManager>();
    const auto march = MakeRef<Msg::RaderInfo>(Msg::RaderInfo{.userName = "Orla", .needTime = 600, .marchId = kMarch});
    const auto activity = MakeRef<Msg::ActivityInfo>();
    const auto buff = First<BuffStateManager>();
    const auto chapter = First<PlotTaskManager>();
    Model<PlanetBattleModel>()->CurProtectorRight = MakeRef<Msg::CastleProtectorRightInfo>();  // for UI_KingsRight
    return {
        {UIName::UI_ActivityTypeInfo, {tip, activity}},
        {UIName::UI_Calandar_tips, {tip, MakeRef<Msg::ActivityDateInfo>()}},
        {UIName::UI_GMTRank, {activity}},
        {UIName::UI_GMTRewardRank, {activity}},
        {UIName::UI_BossGroupRank, {MakeRef<Msg::ActRankInfo>()}},
        {UIName::UI_LoopDoingRank, {MakeRef<Msg::ActRankInfo>(), activity}},
        {UIName::UI_LoopHistoryRank, {MakeRef<Msg::ActHistoryRankInfo>()}},
        {UIName::UI_MilestoneRank_Win, {First<MilepostManager>()}},
        {UIName::UI_DailyBoxTips, {3, kMiddle}},
        {UIName::UI_SevenDayTips, {kMiddle, std::vector<int>{item->id}}},
        {UIName::UI_Activity, {0}},

        {UIName::UI_AllianceBuildingDetail_win, {First<LeagueBuildingManager>()}},
        {UIName::UI_AlliancePlacingBulding_win, {First<LeagueBuildingManager>()}},
        {UIName::UI_AllianceInfo_win, {alliance}},
        {UIName::UI_AllianceMember, {alliance}},
        {UIName::UI_AllianceRelationSetting, {alliance}},
        {UIName::UI_AllianceJobChange_win, {MakeRef<Msg::AlliancePlayerInfo>()}},
        {UIName::UI_AllianceManager, {AllianceModel::Rights{First<LeagueAuthorityManager>()}}},
        {UIName::UI_AllianceShopBuyItem_win, {First<LeagueShopManager>(), 0, false}},
        {UIName::UI_AllianceTechResearch_win, {First<LeagueTechManager>()}},
        {UIName::UI_OfficeConfirm, {2, "Orla", player.uid}},
        {UIName::UI_PublicOfficeAppointOther, {2}},
        {UIName::UI_StateCapitalDetail, {1}},

        {UIName::UI_HeroInfo, {hero}},
        {UIName::UI_HeroDetailInfo, {hero}},
        {UIName::UI_UpHeroQuality, {hero}},
        {UIName::UI_AddExp_win, {hero}},
        {UIName::UI_GetHeroShow, {hero}},
        {UIName::UI_EQcompose_win, {hero, 1}},
        {UIName::UI_HeroPartExchange, {hero, 5}},
        {UIName::UI_StarUp_win, {hero, hero}},
        {UIName::UI_Skill_View, {0, hero}},
        {UIName::UI_HeroSkill_tips, {skill->GetID(), element}},
        {UIName::UI_SkillUnlock_fulltips, {kHero, skill}},
        {UIName::UI_HeroCombo, {First<HeroComboManager>()->GetHeroList()}},
        {UIName::UI_HeroCombo_tips, {tip, std::vector<int>{kHero}, HeroComboSource::def}},
        {UIName::UI_HeroAppoint_win, {First<HeroOfficialManager>()}},
        {UIName::UI_HeroExploreChoose, {exploration}},
        {UIName::UI_ExploreInProgress_win, {exploration}},
        {UIName::UI_DefenseHeroChoose, {0}},
        {UIName::UI_GachaPackage, {0}},
        {UIName::UI_TitanActivity_DrawCard_win, {0}},
        {UIName::UI_TitanMaterialTips, {First<TitanEquipmentManager>()}},

        {UIName::UI_ChooseHero, {kMission}},
        {UIName::UI_MoppingUp, {kMission}},
        {UIName::UI_ExpeditionDetail, {kMiddle, kMission}},
        {UIName::UI_ExpeditionInfo_HeroExplore_tips, {kMiddle, kExploration}},
        {UIName::UI_ExpeditionPlot, {chapter->GetStartDialogue(), false, 0}},
        {UIName::UI_Chapter_fulltips, {chapter->GetStartDialogue(), true, chapter->GetID()}},
        {UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerAction}},
        {UIName::UI_EventQA, {First<EventQAManager>()->GetId()}},
        {UIName::UI_EventReward, {First<EventRewardManager>()->GetId()}},
        {UIName::UI_EventStory, {First<EventStoryManager>()->GetId(), 0}},
        {UIName::UI_DialogueImage, {film}},
        {UIName::UI_UnitUnlock_win, {film}},

        {UIName::UI_BuildDesc, {kBarracks}},
        {UIName::UI_SpecialBuildingDetail_win, {kBarracks}},
        {UIName::UI_BuildingLevelUp, {kBarracks, 1210}},
        {UIName::UI_PreBuildSpeedup, {kBarracks}},
        {UIName::UI_QuickUseSpeedUp, {kBusyBlock}},
        {UIName::UI_ChooseBuilding_win, {MakeRef<CreateBuildingUIEntity>(kBarracks)}},
        {UIName::UI_BuildingMove_Tips, {MakeRef<CreateBuildingUIEntity>(kBarracks + 1)}},
        {UIName::UI_UnlockBlock, {First<UnlockTableManager>()->GetIncludeLand().at(0)}},
        {UIName::UI_ShipLevelUp_fulltips, {12}},
        {FeastUI::kName, {Feast::OfMonument(30)}},
        {UIName::UI_ShipGrowthDetailUI, {First<WarshipGrowthRewardManager>()}},
        {UIName::UI_TechTree, {1}},
        {UIName::UI_TechDetail_win, {First<LibiaryTechManager>()}},
        {UIName::UI_TechResearch_win, {First<LibiaryTechManager>()}},
        {UIName::UI_StrategyUpdateActive_win, {talent}},
        {UIName::UI_StrategyUpdatepassive_win, {talent}},
        {UIName::UI_BuildingTreatmentUI, {kHospital}},
        {UIName::UI_TrainTroop, {BuildType::Assault, kBarracks}},
        {UIName::UI_UnitUpGrade_win, {kBarracks, soldier}},
        {UIName::UI_TroopDetail, {soldier->GetID()}},
        {UIName::UI_TroopInfo, {soldier->GetID()}},
        {UIName::UI_FightingOutpost, {std::string("Orla")}},
        {UIName::UI_UnitUnlock_fulltips, {soldier->GetArmyType(), soldier->GetBuildLevel()}},
        {UIName::UI_DismissTroop, {soldier->GetID(), DissolveType::DissolveTroop}},
        {UIName::UI_TrookSkill, {skill->GetID(), kMiddle}},

        {UIName::UI_AttributeDesc_tips, {1, element}},
        {UIName::UI_ItemTips, {item->id, element}},
        {UIName::UI_ItemOriginLogic_win, {item->id}},
        {UIName::UI_ShowItem, {tip}},
        {UIName::UI_HaveBuff_fulltips, {tip}},
        {UIName::UI_BatchBuy_win, {item->id, 10}},
        {UIName::UI_BuyAndUse, {MakeRef<ItemCellEntity>(ItemCellEntity{.bagInfo = item}), true}},
        {UIName::UI_DropItem, {std::vector<Ref<Msg::BagInfo>>{item}}},
        {UIName::UI_UseBuffItem, {buff->GetID(), buff->GetItemQuickUseId()}},
        {UIName::UI_OneKeyUseDetails_win, {int64_t{3600}, 2}},
        {UIName::UI_QuickUseResource, {1, int64_t{99'000'000}}},
        {UIName::UI_QuickPuchaseResource, {"", 1000, 1}},
        {UIName::UI_UseResItem_win, {101}},
        {UIName::UI_Shop, {1}},
        {UIName::UI_VIP, {1}},

        {UIName::UI_Mail, {1}},
        {UIName::UI_Chat, {0}},
        {UIName::UI_SocialContact, {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = player.uid}), {}}},
        {UIName::UI_OtherPlayerInfo_win, {player.uid}},
        {UIName::UI_StatisticalOtherInfo_win, {player.uid}},
        {UIName::UI_RankingList_win, {1}},
        {UIName::UI_SupportTroopDetail_win, {march}},
        {UIName::UI_TroopDetail2_win, {march}},
        {UIName::UI_TroopDetail3_win, {march}},
        {UIName::UI_TroopRallyDetail_win, {march}},

        {UIName::UI_Help, {1}},
        {UIName::UI_WorldHelp_win, {49}},
        {UIName::UI_ConfirmPopup, {"?", 0}},
        {UIName::UI_ConfirmServerTransfer, {"?", 0}},
        {UIName::UI_ConfirmPopupWithTwoButton, {"?"}},
    };
}

std::map<std::string_view, Values> ParametersOnTheMap() {
    Msg::WPoint beside = OnTheMap::Home();
    beside.x += 2;
    const auto node = [&](int type) { return OnTheMap::Node(type, beside); };
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    WorldDataManager::Instance()->MarchSpeed.marchId = kMarch;
    WorldDataManager::Instance()->UPdateTime(kMarch, now, now + 36000, now + 36000);
    return {
        {UIName::UI_MiniMap, {}},
        {UIName::UI_QuickFind, {}},
        {UIName::UI_MonsterDetail, {node(MapRules::Monster)}},
        {UIName::UI_BossDetail, {node(MapRules::Boss)}},
        {UIName::UI_BossGroupDetail, {node(MapRules::GroupBoss)}},
        {UIName::UI_GatherDetail, {node(MapRules::Deposit)}},
        {UIName::UI_SuperGatherDetail, {node(MapRules::SuperDeposit)}},
        {UIName::UI_StateCapitalInfo, {node(MapRules::Capital)}},
        {UIName::UI_StarDefenseBase, {node(MapRules::Barrack)}},
        {UIName::UI_RallyTimeChoose_win, {node(MapRules::City)}},
        {UIName::UI_WorldScout, {node(MapRules::City)}},
        {UIName::UI_Transport, {node(MapRules::City)}},
        {UIName::UI_Collection, {node(MapRules::City)}},
        {UIName::UI_March, {Msg::MarchType::Battle, node(MapRules::City)}},
        {UIName::UI_MarchHeroChoose, {0}},
        {UIName::UI_MarchSpeedUp, {MarchSpeed_Item_Marching, kMarch}},
        {UIName::UI_RallyDetail, {Msg::MarchType::Union, kMarch}},
    };
}

std::string_view WhyLeftOut(std::string_view uiName) {
    static constexpr std::pair<std::string_view, std::string_view> kReasons[] = {
        {UIName::UI_City, "belongs to its scene"},
        {UIName::UI_TopBar, "belongs to its scene"},
        {UIName::UI_FanPopup, "belongs to its scene"},
        {UIName::UI_Battle, "belongs to its scene"},
        {UIName::UI_VIDEOBattle, "belongs to its scene"},
        {UIName::UI_GetRewards, "stands beside the stack"},
        {UIName::UI_OfficeDetail, "speaks of a cell in the window below"},
        {UIName::UI_KingDetail, "speaks of a cell in the window below"},
        {UIName::UI_ChapterTaskTips, "the story of the next chapter follows it"},
        {UIName::UI_BaseLevelUp_fulltips, "a flight over the new land follows it"},
        {UIName::UI_RateNotice_win, "asks once a month"},
        {UIName::UI_PlayerLevelUp_fulltips, "closes by itself unless the player has just reached a level"},
    };
    const auto found = std::ranges::find(kReasons, uiName, [](const auto& each) { return each.first; });
    return found == std::end(kReasons) ? "" : found->second;
}

#include "app/LoadingManager.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "app/App.h"
#include "battle/field/MarchModel.h"
#include "battle/field/UnitAttackConfigModel.h"
#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/ItemModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ConfigModel.h"
#include "city/buildings/JobModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/random/RandomEventManager.h"
#include "city/scene/random/RandomEventModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/SkillShow.h"
#include "city/tech/TechModel.h"
#include "city/troops/LanderModel.h"
#include "city/troops/TeamInfoModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenConstant.h"
#include "engine/Engine.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "events/activities/signin/SevenSignModel.h"
#include "events/pass/WarPassModel.h"
#include "events/shop/ShopModel.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "patches/HotFixManager.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "social/chat/BlockWordsManager.h"
#include "social/chat/ChatModel.h"
#include "social/mail/MailModel.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "world/features/RaderModel.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/features/radar/AreaInfoModel.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueueModel.h"

BIND(LoadingManager)

// Adds services that end with the player's session.
template <class... Services>
static void AddToSession() {
    (App::GetSession().GetOrAddComponent<Services>(), ...);
}

template <class... Models>
static void Register() {
    (ModelManager::GetInstance().RegisterModel(MakeRef<Models>()), ...);
}

void LoadingManager::Init() {
    Engine::Get<HotFixManager>().Init("HotFix");
    ModelManager::GetInstance().UnRegisterModel();
    RegisterServices();
    LocalizationMgr::StartLoad();
    if (!BlockWordsManager::Instance()) Owner().AddComponent<BlockWordsManager>();
    AddToSession<AutomaticPopupManager, LocalPopHintManager, RandomEventManager, OvrenTaskManager, SkillShow>();
    Engine::Current().SetTargetFrameRate(OvrenConstant::TargetFrame);
}

void LoadingManager::OnFrame() { Engine::Get<HotFixManager>().Update(); }
void LoadingManager::OnApplicationQuit() { ReleaseHotFix(); }

void LoadingManager::ReleaseHotFix() {
    Engine::Get<HotFixManager>().OnApplicationQuit();
    Engine::Get<HotFixManager>().Destroy();
}

// Registers all models. If several of them handle a push, they get it in this order.
void LoadingManager::RegisterServices() {
    Register<JobModel, ResourceModel, PlayerInfoModel, TroopModel, BuildingInfoModel, ItemModel, HeroModel, LanderModel,
             AreaInfoModel, MarchModel, GachaModel, ConfigModel, AllianceModel, BuffModel, ChatModel, MailModel,
             TaskModel, UnitAttackConfigModel, ReportModel, TreatmentModel, BlockButtonModel, MarchingQueueModel,
             WorldItemModel, RaderModel, TechModel, EffectModel, BagModel, ChapterModel, CollectionsModel, RankModel,
             RoleModel, ShopModel, SevenSignModel, VipModel, ActivityModel, TeamInfoModel, PlanetBattleModel,
             NoticeModel, WarPassModel, RecommendAllianceModel, OnlineRewardModel, RandomEventModel, TitanModel,
             MilestoneModel>();
    ModelManager::GetInstance().InitFinish();
}

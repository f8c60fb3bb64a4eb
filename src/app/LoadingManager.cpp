#include "app/LoadingManager.h"

#include "alliance/AllianceModel.h"
#include "alliance/RecommendAllianceModel.h"
#include "app/HotFixManager.h"
#include "app/ServerRecords.h"
#include "battle/UnitAttackConfigModel.h"
#include "campaign/ChapterModel.h"
#include "city/BlockButtonModel.h"
#include "city/BuildingInfoModel.h"
#include "city/ConfigModel.h"
#include "city/EffectModel.h"
#include "city/JobModel.h"
#include "city/LocalPopHintManager.h"
#include "city/OnlineRewardModel.h"
#include "city/RandomEventModel.h"
#include "city/ResourceModel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenEventManager.h"
#include "engine/Engine.h"
#include "events/SecondDayModel.h"
#include "events/ShopModel.h"
#include "tasks/TaskModel.h"
#include "hero/HeroModel.h"
#include "net/ModelManager.h"
#include "platform/MsgSend.h"
#include "player/BagModel.h"
#include "player/BuffModel.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "player/VipModel.h"
#include "recruit/GachaModel.h"
#include "social/ChatModel.h"
#include "tech/TechModel.h"
#include "troops/TeamInfoModel.h"
#include "troops/TroopModel.h"
#include "ui/AutomaticPopupManager.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"
#include "world/RaderModel.h"

BIND(LoadingManager)

template <class... Models>
static void Register() {
    (ModelManager::GetInstance().RegisterModel(MakeRef<Models>()), ...);
}

void LoadingManager::Init() {
    Engine::Get<HotFixManager>().Init("HotFix");
    ModelManager::GetInstance().UnRegisterModel();
    RegisterServices();
    OvrenNetworkManager::Instance()->AddWebSocketHandler(this, &LoadingManager::SubmitInfo);
    OvrenNetworkManager::Instance()->AddWebSocketHandler(this, &LoadingManager::KickByServer);
    LocalizationMgr::StartLoad();
    if (!AutomaticPopupManager::Instance()) Owner().AddComponent<AutomaticPopupManager>();
    if (!LocalPopHintManager::Instance()) Owner().AddComponent<LocalPopHintManager>();
    Engine::Current().SetTargetFrameRate(OvrenConstant::TargetFrame);
}

void LoadingManager::OnFrame() { Engine::Get<HotFixManager>().Update(); }
void LoadingManager::OnApplicationQuit() { ReleaseHotFix(); }

void LoadingManager::ReleaseHotFix() {
    Engine::Get<HotFixManager>().OnApplicationQuit();
    Engine::Get<HotFixManager>().Destroy();
}

// The same push reaches them in this order.
void LoadingManager::RegisterServices() {
    Register<JobModel, ResourceModel, PlayerInfoModel, TroopModel, BuildingInfoModel, ItemModel, HeroModel, LanderModel,
             AreaInfoModel, MarchModel, GachaModel, ConfigModel, AllianceModel, BuffModel, ChatModel, MailModel,
             TaskModel, UnitAttackConfigModel, ReportModel, TreatmentModel, BlockButtonModel, MarchingQueueModel,
             WorldItemModel, RaderModel, TechModel, EffectModel, BagModel, ChapterModel, CollectionsModel, RankModel,
             RoleModel, ShopModel, SevenSignModel, VipModel, ActivityModel, TeamInfoModel, PlanetBattleModel,
             NoticeModel, WarPassModel, SecondDayModel, RecommendAllianceModel, OnlineRewardModel, RandomEventModel,
             TitanModel, MilestoneModel>();
    ModelManager::GetInstance().InitFinish();
}

// The platform wants to know who plays, and how far he is.
void LoadingManager::SubmitInfo(const Msg::PlayerInfo&) { MsgSend::SubmitInfoQk(); }

// Somebody else plays the account, or the server wants nobody to play. There is no way back but a new start.
void LoadingManager::KickByServer(const Msg::KickPlayer& kick) {
    OvrenNetworkManager& network = *OvrenNetworkManager::Instance();
    network.IsKick = true;
    if (!UIManager::Instance()) return OvrenEventManager::SendMessage(EventName::KickPlayer, kick.type);
    const std::string reason = LocalizationMgr::GetTextForKey(kick.type == 1 ? "Kickplayer_1" : "Kickplayer_2");
    UIManager::OpenConfirmPopupUI(
        {reason, 0, LocalizationMgr::GetTextForKey("Btn.SignOut")}, [] { Engine::Current().Quit(); }, {},
        /*canClose=*/false);
    network.CloseNetWork();
    network.HideBlockUI();
}

#include "app/App.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/UIManager.h"

// What windows consist of everywhere, over a place from the city's surroundings.

TOUR_STOP(Questions) {
    tour.Start();
    LocalizationMgr::StartLoad();
    if (!UIManager::Instance()) Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
    tour.Wait(1);
    UIManager::OpenConfirmPopupUI({"Reinforce the northern gate? Its shield stays down while the engineers work.", 1,
                                   25000, "", "Reinforce", "Northern gate"});
    tour.WaitFor("25,000");
    tour.Wait(0.5);
    tour.TakePicture("question with a price");
    tour.Tap("Reinforce");
    tour.WaitUntilGone("25,000");

    UIManager::OpenConfirmPopupWithTwoButtonUi({"Leave the alliance? You may join another one after 24 hours."});
    tour.WaitFor("Cancel");
    tour.Wait(0.5);
    tour.TakePicture("question with two answers");
    tour.Tap("Cancel");
    tour.WaitUntilGone("Cancel");
}

TOUR_STOP(Notices) {
    tour.Start();
    for (const char* notice :
         {"Your troops have returned to the city.", "Metal +12,500", "Deep Drilling is researched."})
        UIManager::ShowNotice(notice);
    tour.Wait(0.5);
    tour.TakePicture("notices");
    tour.WaitUntilGone("Metal +12,500");

    // One that the server sends to everybody.
    std::string news = "Commander Ada has defeated the titan of the northern ridge. Its treasure is on the way!";
    MarQueesUI::GetMarQueesEntity = [&]() -> Ref<MarQueesEntity> {
        return news.empty() ? nullptr : MakeRef<MarQueesEntity>(MarQueesEntity{0, std::exchange(news, "")});
    };
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);
    tour.Wait(5);
    tour.TakePicture("news");
    tour.Wait(12);
    MarQueesUI::GetMarQueesEntity = nullptr;
}

// Until the tour logs in, somebody has to be the player.
static void BeSomebody() {
    if (Model<PlayerInfoModel>()) return;
    SceneObject::Create("network")->AddComponent<OvrenNetworkManager>();
    const auto model = MakeRef<PlayerInfoModel>();
    ModelManager::GetInstance().RegisterModel(model);
    const auto info = MakeRef<Msg::PlayerInfo>();
    info->uid = 1200345;
    info->name = "Ada of Polaris";
    model->ReceivePlayerInfoMessage(info);
}

TOUR_STOP(Settings) {
    tour.Start();
    BeSomebody();
    for (const auto& [window, name] : {std::pair(UIName::UI_Option, "player"),
                                       {UIName::UI_CommonSetting_win, "settings"},
                                       {UIName::UI_RedeemCode, "gift code"}}) {
        UIManager::OpenMenuUI(window);
        tour.Wait(0.5);
        tour.TakePicture(name);
        tour.Tap("close");
        tour.Wait(0.6);
    }
}

TOUR_STOP(Transition) {
    tour.Start();
    UIManager::ShowStartTransitional(nullptr);
    tour.Wait(1);
    tour.TakePicture("between two scenes");
    UIManager::ShowEndTransitional();
}

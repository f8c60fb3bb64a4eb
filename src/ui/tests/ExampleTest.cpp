/*
 * Runs one window through its whole life: a model supplies the data, cells show it, a button sends
 * a request and the window closes. The template and the class meet in the names given to BIND,
 * which the ids and the click action in the XML must match. The model has to be registered before
 * the window opens, because the window asks for it while it is being filled.
 */
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/widgets/BaseItemData.h"

// An example of a window. Like every screen of the game, it consists of a class and a template in XML.

namespace {

struct Supply {
    std::string name;
};

class SupplyModel : public BaseModel {
public:
    void InitAddServerMsgHandler() override {}
    std::vector<Ref<Supply>> GetReward() const { return reward; }
    std::vector<Ref<Supply>> reward;
};

class SupplyCell : public BaseItemData {
public:
    // The item must hold a `Ref<Supply>`, the element type of the list that the window passes to
    // `FillCells`.
    void ChangeData(int, const Value& item) override { name->SetText(item.As<Ref<Supply>>()->name); }

private:
    BOUND(SupplyCell)
    Handle<Text> name;
};
BIND(SupplyCell, name)

class SupplyUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickGain();

private:
    BOUND(SupplyUI)
    void RefreshTime() { timeLeft->SetText("now"); }

    std::vector<Handle<SupplyCell>> li_item;
    Handle<Text> timeLeft;
    Handle<SceneObject> button_close, button_get;
    Ref<SupplyModel> model;
};
BIND(SupplyUI, li_item, timeLeft, button_close, button_get, OnClickGain)

void SupplyUI::InitUIData(const Values&) {
    model = ModelManager::GetInstance().GetModel<SupplyModel>();
    // The template has four cells. With two rewards the first two are filled, and the others are
    // not seen.
    FillCells(li_item, model->GetReward());
    RefreshTime();
    // The first call comes a second later, which is why the time is also set directly above.
    CallEvery(1.0, &SupplyUI::RefreshTime);
}

void SupplyUI::OnClickGain() {
    // The rewards are copied for the pop-up, because a push may replace the model's before the server answers.
    auto taken = model->GetReward();
    // The answer may come after the window has gone. The callback therefore owns its copy of the
    // rewards and tests the handle before it closes the window. An error code of 1 or more is
    // shown instead of the rewards.
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetOnlineReward, Msg::GetOnlineReward{},
        [self = Handle(this), taken](const Msg::Result& answer) {
            if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
            UIManager::OpenRewardsTips(taken);
            OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, {2});
            if (self) self->CloseImmediate(false);
        },
        /*isBlock=*/true);
    CloseImmediate(false);  // closes the window at once, because no server answers in this test
}

class ExampleTest : public WindowTest {
protected:
    ExampleTest() {
        SceneObject::Create("network")->AddComponent<OvrenNetworkManager>();
        ModelManager::GetInstance().RegisterModel(model);
    }
    // The manager is shared by the whole program, so the model must not stay registered after the
    // test.
    ~ExampleTest() override { ModelManager::GetInstance().UnRegisterModel(); }
    Ref<SupplyModel> model = MakeRef<SupplyModel>();
    AutoPlayer player;
};

TEST_F(ExampleTest, AWindowFillsItsCellsAndClosesWhenItsWorkIsDone) {
    Write("Example_fulltips", R"(<window class="SupplyUI" style="popup" title="Supplies" size="900 600">
        <column top="0" left="0" right="0">
            <cell class="SupplyCell" id="li_item" times="4"><text id="name"/></cell>
        </column>
        <text id="timeLeft" bottom="80" height="40"/>
        <object id="button_close"/>
        <button id="button_get" bottom="0" text="Get" click="OnClickGain"/>
    </window>)");
    for (const char* name : {"Metal", "Energy"}) model->reward.push_back(MakeRef<Supply>(Supply{name}));
    WriteWindow("CityUI", "TypeScene");
    WriteWindow("Mail", "TypeMenu");
    for (const char* below : {"CityUI", "Mail"}) UIManager::OpenMenuUI(below);
    Happened();

    const auto window = UIManager::OpenMenuUI("Example_fulltips");
    // The template names no `uiType`; the popup style implies it.
    EXPECT_EQ(window->GetPrefabUiInfo().uiType, UIType::TypeWindow);
    player.WaitFor("Metal");
    player.WaitFor("Energy");
    EXPECT_FALSE(player.Sees("li_item#3"));
    player.Tap("Get");
    player.Wait(0.5);
    EXPECT_FALSE(window);
    // Just the window directly below is told. "CityUI", which "Mail" still covers, hears nothing.
    EXPECT_EQ(Happened(), "Mail goes on, Mail resume");
}

}  // namespace

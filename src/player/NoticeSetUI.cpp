#include "player/NoticeSetUI.h"

#include "core/OvrenDebug.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"
#include "protocol/RouteName.h"

BIND(NoticeSetUI, back_1, buildComp_2, trainComp_3, techComp_4, back_5, back_6, back_7, back_8, back_9, back_10,
     back_11, buffComp_12, heroComp_13, resourcesComp_14, back_15, sleep, all, ChangeOneKey)

const NoticeSetUI::Kind NoticeSetUI::kKinds[] = {
    {1, nullptr, &NoticeSetUI::back_1},          {2, "buildComp", &NoticeSetUI::buildComp_2},
    {3, "trainComp", &NoticeSetUI::trainComp_3}, {4, "techComp", &NoticeSetUI::techComp_4},
    {5, nullptr, &NoticeSetUI::back_5},          {6, nullptr, &NoticeSetUI::back_6},
    {7, nullptr, &NoticeSetUI::back_7},          {8, nullptr, &NoticeSetUI::back_8},
    {9, nullptr, &NoticeSetUI::back_9},          {10, nullptr, &NoticeSetUI::back_10},
    {11, nullptr, &NoticeSetUI::back_11},        {12, "buffComp", &NoticeSetUI::buffComp_12},
    {13, "heroComp", &NoticeSetUI::heroComp_13}, {14, "resourcesComp", &NoticeSetUI::resourcesComp_14},
    {15, nullptr, &NoticeSetUI::back_15},
};

// OvrenLocalNotifitionManager reads these settings when it schedules notifications. The value "off" switches off a kind
// of notification, or with kNightSetting all notifications at night. A missing setting means that they are on.
static constexpr const char *kNightSetting = "OvrenLocalNotifitionSleep", *kOff = "off";

void NoticeSetUI::InitUIData(const Values&) {
    LoadLocal();
    LoadServer();
    LoadAll();
    for (const Kind& kind : kKinds) (this->*kind.toggle)->onChange.Add(this, &NoticeSetUI::LoadAll);
}

void NoticeSetUI::LoadLocal() {
    for (const Kind& kind : kKinds)
        if (kind.setting) (this->*kind.toggle)->SetOn(Preferences::GetText(kind.setting).empty());
    sleep->SetOn(Preferences::GetText(kNightSetting) == kOff);
}

void NoticeSetUI::LoadServer() {
    const auto model = Model<NoticeModel>();
    const auto& chosen = model->pushSwitch;
    for (const Kind& kind : kKinds)
        if (!kind.setting)
            (this->*kind.toggle)
                ->SetOn(!model->pushSet || std::find(chosen.begin(), chosen.end(), kind.id) != chosen.end());
}

void NoticeSetUI::LoadAll() {
    all->SetActive(std::all_of(std::begin(kKinds), std::end(kKinds),
                               [this](const Kind& kind) { return (this->*kind.toggle)->IsOn(); }));
}

void NoticeSetUI::ChangeOneKey() {
    oneKeyOpen = !oneKeyOpen;
    for (const Kind& kind : kKinds) (this->*kind.toggle)->SetOn(oneKeyOpen);
}

void NoticeSetUI::OnClosedByPlayer() {
    SaveLocal();
    SaveServer();
}

void NoticeSetUI::SaveLocal() {
    for (const Kind& kind : kKinds)
        if (kind.setting) Preferences::SetText(kind.setting, (this->*kind.toggle)->IsOn() ? "" : kOff);
    Preferences::SetText(kNightSetting, sleep->IsOn() ? kOff : "");
}

void NoticeSetUI::SaveServer() {
    Msg::SetPushSwitch choice;
    for (const Kind& kind : kKinds)
        if (!kind.setting && (this->*kind.toggle)->IsOn()) choice.pushId.push_back(kind.id);
    OvrenDebug::Log(fmt::format("push: {}", choice.pushId.size()));
    const auto model = Model<NoticeModel>();
    model->pushSwitch = choice.pushId;
    model->pushSet = true;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::SetPushSwitch, choice, /*isBlock=*/true);
}

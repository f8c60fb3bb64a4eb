#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Toggle;
}

// Which messages the player gets on his device while he does not play. Some the device makes itself, others come from
// the server. They are saved when the window closes.
class NoticeSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ChangeOneKey();  // switches all on the first time, all off the second time, and so on
    void OnClosedByPlayer() override;

private:
    BOUND(NoticeSetUI)
    struct Kind {
        int id;               // the same for the server, the device and the texts
        const char* setting;  // on the device; nothing: the server sends it
        Handle<Toggle> NoticeSetUI::*toggle;
    };
    static const Kind kKinds[];

    void LoadLocal();
    void LoadServer();
    void LoadAll();
    void SaveLocal();
    void SaveServer();

    Handle<Toggle> back_1, buildComp_2, trainComp_3, techComp_4, back_5, back_6, back_7, back_8, back_9, back_10,
        back_11, buffComp_12, heroComp_13, resourcesComp_14, back_15;
    Handle<Toggle> sleep;     // nothing at night
    Handle<SceneObject> all;  // marks that all are on
    bool oneKeyOpen = false;  // what the last use of the one-key switch has set
};

#pragma once
#include "ui/windows/BaseUI.h"

// The window in which the player chooses the notifications that the device shows while the game is closed. The game
// schedules some of them on the device, the server sends the others. The choice is saved when the player closes the
// window.
class NoticeSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ChangeOneKey();  // switches all notifications on at the first call, off at the second one, and so on
    void OnClosedByPlayer() override;

private:
    BOUND(NoticeSetUI)
    struct Kind {
        int id;               // number by which the server and the keys of the texts name this kind of notification
        const char* setting;  // key of the setting on the device; nothing: the server sends this notification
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
    Handle<Toggle> sleep;     // switch for quiet nights; while it is on, the device shows no notifications at night
    Handle<SceneObject> all;  // shown if all notifications are switched on
    bool oneKeyOpen = false;  // whether the latest ChangeOneKey has switched all on
};

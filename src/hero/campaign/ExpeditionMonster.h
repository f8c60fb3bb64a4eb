#pragma once
#include "ui/windows/UIMaskManager.h"

// A kind of enemy in a mission, with its number. A tap shows a tip about these troops.
class ExpeditionMonster : public Component {
public:
    void InitData(int armyId, int number, UIMaskManager::OvrenUiClickEvent holes);
    void ShowTips();

private:
    BOUND(ExpeditionMonster)
    Handle<Image> icon;
    Handle<Text> name, count;
    int aid = 0;
    UIMaskManager::OvrenUiClickEvent clickEvent;
};

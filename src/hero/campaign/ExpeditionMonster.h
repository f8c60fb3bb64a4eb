#pragma once
#include "ui/windows/UIMaskManager.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// An enemy at a mission, and how many there are. A tap tells what troops they are.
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

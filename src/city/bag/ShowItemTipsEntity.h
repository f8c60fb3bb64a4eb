#pragma once
#include <string>
#include <vector>

#include "ui/windows/UIMaskManager.h"

struct ItemInfoEntity;

// What a ShowItemInfoTips is about.
struct ShowItemTipsEntity {
    std::vector<Ref<ItemInfoEntity>> dataList;    // items; a count of 0 says nothing
    Handle<UIRect> element;                       // that the tip points at
    UIMaskManager::OvrenUiClickEvent clickEvent;  // finds other elements with tips, to go on to
    std::string titleTxt;                         // may be empty
};

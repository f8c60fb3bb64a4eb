#pragma once
#include <string>
#include <vector>

#include "ui/windows/UIMaskManager.h"

struct ItemInfoEntity;

enum class TipsDirection : int32_t { Horizontal = 0, Vertical = 1 };  // beside what it explains, or above or below
enum class ShowType : int32_t { ShowItemIcon = 0, NoItemIcon = 1 };   // what is given, or what one item is good for
enum class TipsType : int32_t { Item = 0, ArmyDesc = 1 };

// What a tip is about, and where it points.
struct ShowItemTipsEntity {
    UIMaskManager::OvrenUiClickEvent clickEvent;  // finds other elements with tips, to go on to
    std::vector<Ref<ItemInfoEntity>> dataList;    // items, or kinds of soldiers
    TipsDirection direction = TipsDirection::Horizontal;
    Vector3 position{0};   // of the element that was tapped, in the world
    Vector2 sizeDelta{0};  // half its size
    ::ShowType ShowType = ::ShowType::ShowItemIcon;
    TipsType tipsType = TipsType::Item;
    std::string titleTxt;         // empty, or "none": it has no title
    int titleSize = 0;            // 0: the usual one
    float BackGroundSizeFix = 1;  // the part of the screen's height that the tip keeps to

    // The usual one: above or below this element.
    static Ref<ShowItemTipsEntity> At(const UIRect& element, std::vector<Ref<ItemInfoEntity>> dataList,
                                      std::string titleTxt = "");
};

#pragma once
#include "ui/windows/UIMaskManager.h"

struct ItemInfoEntity;

// Whether a tip is beside the element that it explains, or above or below the element.
enum class TipsDirection : int32_t { Horizontal = 0, Vertical = 1 };
// Whether a tip lists the given items or explains a single one.
enum class ShowType : int32_t { ShowItemIcon = 0, NoItemIcon = 1 };
enum class TipsType : int32_t { Item = 0, ArmyDesc = 1 };

// The content of a tip and the element that it points to.
struct ShowItemTipsEntity {
    // Called for a tap while the tip is open. Returns the element under the finger whose button the tap presses;
    // nothing if the tap only closes the tip.
    UIMaskManager::OvrenUiClickEvent clickEvent;
    std::vector<Ref<ItemInfoEntity>> dataList;  // items, or kinds of soldiers
    TipsDirection direction = TipsDirection::Horizontal;
    Vector3 position{0};  // centre of the tapped element, in world space
    // Distances from `position` at which the tip begins: half the size of the tapped element, or 0 to begin at its
    // centre.
    Vector2 sizeDelta{0};
    ::ShowType ShowType = ::ShowType::ShowItemIcon;
    TipsType tipsType = TipsType::Item;
    std::string titleTxt;         // title of the tip; none if this is empty or "none"
    int titleSize = 0;            // font size of the title; 0 means the usual size
    float BackGroundSizeFix = 1;  // share of the screen's height that the tip may cover

    // Returns the entity for a tip of the usual look that lists these items above or below `element`.
    static Ref<ShowItemTipsEntity> At(const UIRect& element, std::vector<Ref<ItemInfoEntity>> dataList,
                                      std::string titleTxt = "");
};

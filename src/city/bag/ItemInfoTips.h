#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"

// The tip that explains an item, a piece of hero equipment or a kind of soldiers.
class ItemInfoTips : public AnchoredTips {
public:
    // Opens the tip beside the element. If the tip is already open, it moves to the element; if it already points to
    // this element, it closes.
    static void Show(int id, const Handle<UIRect>& anchor, Holes holes = {});

    void InitUIData(const Values& parameters) override;  // `parameters`: [id, element that the tip points to, Holes]
    // Shows this item beside the element. If the tip points to the element already, closes the tip.
    void UpdateUIDatas(int id, const Handle<UIRect>& anchor);
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(ItemInfoTips)
    void RefreshDatas(int itemId, const Handle<UIRect>& anchor);
    void ShowTexts(const std::string& nameKey, const std::string& description);
    void ShowEquipment(int itemId);

    Handle<Text> NameText, DescText, LimitLevelText;
    Handle<SceneObject> content;  // parent of the lines with the equipment's effects
    OvrenUtils::Cells _itemManagers;
    Vector3 clickPosition{0};
};

#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// Explains one item, one piece that heroes wear, or one kind of soldiers.
class ItemInfoTips : public AnchoredTips {
public:
    // Opens it, or moves it there when it is on top.
    static void Show(int id, const Handle<UIRect>& anchor, Holes holes = {});

    void InitUIData(const Values& parameters) override;        // [id, the element that it explains, Holes]
    void UpdateUIDatas(int id, const Handle<UIRect>& anchor);  // the same element again closes it
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(ItemInfoTips)
    void RefreshDatas(int itemId, const Handle<UIRect>& anchor);
    void ShowTexts(const std::string& nameKey, const std::string& description);
    void ShowEquipment(int itemId);

    Handle<Text> NameText, DescText, LimitLevelText;
    Handle<SceneObject> content;  // a line for each effect of a piece
    OvrenUtils::Cells _itemManagers;
    Vector3 clickPosition{0};
};

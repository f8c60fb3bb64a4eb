#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class PaintingItemCell;
namespace Ovren::GDS {
class ResourceGroupConfig;
}

// The parameter with which PaintingUiInfo is opened; the window has no tabs and doesn't read it.
enum class PainitingTab : int32_t { PainitingTab_0 = 0 };

// The window that chooses the trail of the player's marches. It previews the trail on a ship.
class PaintingUiInfo : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OnChangeSkin();
    void OvrenUpdate(float delta) override;
    void OnDestroy() override;

private:
    BOUND(PaintingUiInfo)
    using Skin = Ref<Ovren::GDS::ResourceGroupConfig>;
    void InitShipModel();
    void InitScroll();
    static void RemoveSub(std::vector<Skin>& rows);
    void OnClickItem(Handle<BaseItemData> cell);
    void OnShowEffect(const Skin& row);
    void DestoryEffect();
    void ShowDes(const Skin& row);
    void UpdateChangeButtonState();
    void OnSkinChanged();

    Handle<LoopScrollRect> skinScroll;
    Handle<Text> nameText, desText, timeText, changeText;
    Handle<Button> changeBtn;

    Handle<PaintingItemCell> preItem;  // the selected trail
    Handle<SceneObject> shipGo, effectGo;
};

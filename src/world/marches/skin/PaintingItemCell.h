#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace Ovren::GDS {
class ResourceGroupConfig;
}

// A cell that shows one of the trails that the player's marches can leave.
class PaintingItemCell : public BaseItemDataCanSelect {
public:
    static constexpr int kDefaultSkin = 0, kSubscriptionSkin = 1;

    void ChangeData(int index, const Value& item) override;  // `item`: a row of ResourceGroupConfig
    void RefreshPainting();
    bool IsCurrent() const;
    bool IsLocked() const;

    Ref<Ovren::GDS::ResourceGroupConfig> config;

    void OnCreate() override;

private:
    BOUND(PaintingItemCell)
    void InitIco();
    void SetIsLock(bool isLocked);

    Handle<Image> icon;
    Handle<SceneObject> currentGo, lockGo;
};

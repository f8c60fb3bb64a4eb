#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"

// The window with the titan's attributes from level and equipment, and the time until the energy is full.
class TitanDetailUIInfo : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OvrenUpdate(float delta) override;

private:
    BOUND(TitanDetailUIInfo)
    void CheckRecoverTime();
    void InitEquipmentAttr();

    Handle<Text> cdText;
    Handle<SceneObject> attriTrans, equipTrans, trans;
    int64_t endTime = 0;
};

#pragma once
#include "gds/AssemblingTime.h"
#include "ui/windows/BaseUI.h"

// The window in which the leader of a new rally chooses how long the rally gathers. When the leader confirms, the
// window for choosing the troops opens.
class AssemblyTimeUiInfo : public BaseUI {
public:
    // `parameters`: [the target's record on the map, a Ref<Msg::WorldNodeData>]
    void InitUIData(const Values& parameters) override;
    void OnValueChange(int type);
    void OnMarch();
    void OpenWorldHelp();

private:
    BOUND(AssemblyTimeUiInfo)
    void InitTime();

    std::vector<Handle<Text>> timeSelect;
    Ref<Msg::WorldNodeData> nodeData;
    Ref<Ovren::GDS::AssemblingTime> assembling;
    int selectTimeType = 0;
};

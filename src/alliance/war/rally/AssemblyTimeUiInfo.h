#pragma once
#include "engine/text/Text.h"
#include "gds/AssemblingTime.h"
#include "msg/all.h"
#include "ui/windows/BaseUI.h"

// Lets the leader of a rally choose how long it gathers, then opens the choice of troops.
class AssemblyTimeUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::WorldNodeData>]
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

#pragma once
#include "ui/windows/InfoUiBase.h"

// The panel that lists the heroes and troops of a loaded formation that can't march now.
class MarchDefaultTips : public InfoUiBase {
public:
    // `items`: ids of busy heroes, and a Ref<Msg::Troop> for each kind of soldiers of which some are at home, but too
    // few.
    void InitUIData(const Values& items) override;
    void OnDisable() override;

private:
    BOUND(MarchDefaultTips)
    void HideRows();

    Handle<Text> rowTemplate;
    std::vector<Handle<Text>> rows_;
};

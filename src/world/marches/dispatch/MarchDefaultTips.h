#pragma once
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// Lists the heroes and troops that are missing from a loaded formation.
class MarchDefaultTips : public InfoUiBase {
public:
    // Ids of busy heroes, and Ref<Msg::Troop> for soldiers that the player lacks.
    void InitUIData(const Values& items) override;
    void OnDisable() override;

private:
    BOUND(MarchDefaultTips)
    void HideRows();

    Handle<Text> rowTemplate;
    std::vector<Handle<Text>> rows_;
};

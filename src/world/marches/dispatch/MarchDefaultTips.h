#pragma once
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// Lists what is missing of a formation that the player has loaded.
class MarchDefaultTips : public InfoUiBase {
public:
    void InitUIData(const Values& items) override;  // ids of busy heroes, and Ref<Msg::Troop> of which he has too few
    void OnDisable() override;

private:
    BOUND(MarchDefaultTips)
    void HideRows();

    Handle<Text> rowTemplate;
    std::vector<Handle<Text>> rows_;
};

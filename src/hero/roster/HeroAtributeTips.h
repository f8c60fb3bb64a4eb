#pragma once
#include "engine/OrderedMap.h"
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// A panel with a line for each effect.
class HeroAtributeTips : public InfoUiBase {
public:
    void InitUIData(const Values& lines) override;  // shows as many lines as there are values; the caller fills them
    void InitUIData(const OrderedMap<int, int>& effects);
    Handle<Text> GetText(size_t index);  // creates the line if needed; lines must be requested in order
    void OnDisable() override;

private:
    BOUND(HeroAtributeTips)
    Handle<Text> attrText;  // the line that is copied for each effect
    std::vector<Handle<Text>> textList;
};

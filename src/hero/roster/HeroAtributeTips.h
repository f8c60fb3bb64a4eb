#pragma once
#include "engine/OrderedMap.h"
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// A panel with a line for each effect.
class HeroAtributeTips : public InfoUiBase {
public:
    void InitUIData(const Values& lines) override;  // shows so many lines, for the caller to write
    void InitUIData(const OrderedMap<int, int>& effects);
    Handle<Text> GetText(size_t index);  // lines are made as they are asked for, in order
    void OnDisable() override;

private:
    BOUND(HeroAtributeTips)
    Handle<Text> attrText;  // what they are copied from
    std::vector<Handle<Text>> textList;
};

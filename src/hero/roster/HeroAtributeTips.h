#pragma once
#include "ui/windows/InfoUiBase.h"

// A panel with a line for each effect.
class HeroAtributeTips : public InfoUiBase {
public:
    // Shows a line for each element of `lines`; the caller then fills it by GetText.
    void InitUIData(const Values& lines) override;
    void InitUIData(const OrderedMap<int, int>& effects);
    Handle<Text> GetText(size_t index);  // creates the line if needed; lines must be requested in order
    void OnDisable() override;

private:
    BOUND(HeroAtributeTips)
    Handle<Text> attrText;  // the line that is copied for each effect
    std::vector<Handle<Text>> textList;
};

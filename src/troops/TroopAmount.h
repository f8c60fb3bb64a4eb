#pragma once
#include "ui/UISounds.h"

namespace engine {
class InputField;
class Slider;
}  // namespace engine

// Chooses a number of soldiers: with a slider, one by one, or by typing it.
class TroopAmount : public UISounds {
public:
    // `changed` hears of every other number, also of those that code sets.
    void Init(int min, int max, Delegate<void()> changed);
    int GetCount() const;
    void SetCount(int64_t count);  // held within the range

    void AddCount() { SetCount(GetCount() + 1); }
    void ReduceCount() { SetCount(GetCount() - 1); }
    void OnSelect();                            // the field shows the bare number, to be typed over
    void OnEndEditor(const std::string& text);  // the number up to a "/"; what is none counts as the smallest one

private:
    BOUND(TroopAmount)
    void ValueChangeCheck();
    void ShowCount();

    Handle<Slider> slider;
    Handle<InputField> field;
    Delegate<void()> changed_;
};

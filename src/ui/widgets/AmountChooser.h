#pragma once
#include <string>

namespace engine {
class InputField;
class Slider;
}  // namespace engine

// Chooses a number: with a slider, in steps, or by typing it. <copy of="AmountChooser" id="amount"/>
class AmountChooser : public Component {
public:
    // `changed` hears of every other number from then on, also of those that code sets.
    void Init(int least, int most, Delegate<void()> changed);
    int Count() const;
    int Most() const { return most_; }
    void SetCount(int64_t count);  // held within the range
    void SetEnough(int fewest);    // the player sees how many he needs, and is warned of fewer

    void AddCount() { SetCount(int64_t{Count()} + 1); }
    void ReduceCount() { SetCount(int64_t{Count()} - 1); }
    void ValueChangeCheck();                 // the slider has been moved
    void OnSelect();                         // the field shows the bare number, to be typed over
    void InputNum(const std::string& text);  // up to a "/"; what is no number counts as the least

private:
    BOUND(AmountChooser)
    void ShowCount();

    Handle<Slider> slider;
    Handle<InputField> itemSelectCount;
    Color enoughColor, tooFewColor;
    int least_ = 1, most_ = 1, fewest_ = 0;
    Delegate<void()> changed_;
};

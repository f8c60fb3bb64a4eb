#pragma once

namespace engine {
class InputField;
}  // namespace engine

// Chooses a number: with a slider, in steps, or by typing it. In a template: <copy of="AmountChooser" id="amount"/>
class AmountChooser : public Component {
public:
    // Sets the range. From then on `changed` is called for each new number, even if code sets it.
    void Init(int least, int most, Delegate<void()> changed);
    int Count() const;
    int Most() const { return most_; }
    void SetCount(int64_t count);  // chooses this number, limited to the range
    void SetEnough(int fewest);    // sets how many are needed: a smaller chosen number gets a warning colour

    void AddCount() { SetCount(int64_t{Count()} + 1); }
    void ReduceCount() { SetCount(int64_t{Count()} - 1); }
    void ValueChangeCheck();  // shows the new number and calls `changed`; called when the slider has been moved
    // Called when the player begins to type. Leaves only the chosen number in the field, without the maximum.
    void OnSelect();
    // Reads the typed number up to a "/". A text that is no number chooses the smallest number.
    void InputNum(const std::string& text);

private:
    BOUND(AmountChooser)
    void ShowCount();

    Handle<Slider> slider;
    Handle<InputField> itemSelectCount;
    Color enoughColor, tooFewColor;
    int least_ = 1, most_ = 1, fewest_ = 0;
    Delegate<void()> changed_;
};

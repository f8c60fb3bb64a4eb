#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class InputField;
}  // namespace engine

// A row to choose a number with a slider, a text field and two buttons. Several rows share the capacity of a march. So
// the number is limited by the player's stock, and by the room that the other rows leave.
class CountRow : public BaseItemData {
public:
    void OnAdd();
    void OnPlus();  // lowers the number by one, in spite of its name
    void OnSliderValueChange(double value);
    void OnValueChange(const std::string& text);
    void OnEndEdit();

protected:
    static constexpr int kTaken = -1;
    // If the number fits into the march, sets it and returns kTaken. Otherwise changes nothing and returns the highest
    // number that fits.
    virtual int64_t Offer(int64_t count) = 0;
    virtual void Store(int64_t count) = 0;  // sets the number without checking whether it fits into the march
    virtual int64_t Count() const = 0;
    // Sets how many the player owns, and updates the controls without triggering their events.
    void ShowCount(int64_t owned);

private:
    BOUND(CountRow)
    void Choose(int64_t wanted);
    void MoveControls(bool rewritesField);

    Handle<InputField> numInput;
    Handle<Slider> numSlider;
    bool groupsDigits = false;  // whether the number is shown with separators, such as 1,250
    int64_t owned_ = 0;
    // Whether code is changing the controls; the events that they then send are ignored.
    bool isMovingControls_ = false;
};

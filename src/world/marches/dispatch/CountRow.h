#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class InputField;
class Slider;
}  // namespace engine

// One of several rows that share the room of a march. Its slider, its field and its two buttons choose a number: no
// more than the player has, and no more than the others have left.
class CountRow : public BaseItemData {
public:
    void OnAdd();
    void OnPlus();  // one less
    void OnSliderValueChange(double value);
    void OnValueChange(const std::string& text);
    void OnEndEdit();

protected:
    static constexpr int kTaken = -1;
    // Takes the number, or changes nothing and answers the most for which there is room.
    virtual int64_t Offer(int64_t count) = 0;
    virtual void Store(int64_t count) = 0;  // without asking for room
    virtual int64_t Count() const = 0;
    void ShowCount(int64_t owned);  // without the controls telling of a change

private:
    BOUND(CountRow)
    void Choose(int64_t wanted);
    void MoveControls(bool rewritesField);

    Handle<InputField> numInput;
    Handle<Slider> numSlider;
    bool groupsDigits = false;  // 1,250
    int64_t owned_ = 0;
    bool isMovingControls_ = false;  // they tell of what code does to them, too
};

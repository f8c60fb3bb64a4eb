/*
 * Keeps a slider, a text field and a needed amount in step. The slider holds the number; buttons,
 * typing and code all go through SetCount, and the slider's change then leads to ValueChangeCheck,
 * which updates the text and tells the listener. Init must come first.
 */
#include "ui/widgets/AmountChooser.h"

#include "engine/controls/InputField.h"
#include "ui/text/LocalizationMgr.h"

BIND(AmountChooser, slider, itemSelectCount, enoughColor, tooFewColor, AddCount, ReduceCount, ValueChangeCheck,
     OnSelect, InputNum)

void AmountChooser::Init(int least, int most, Delegate<void()> changed) {
    // Keeps changes of the slider during the set-up from reaching the previous listener.
    changed_ = nullptr;
    least_ = least;
    most_ = std::max(least, most);
    fewest_ = 0;
    slider->SetWholeNumbers(true);
    // For a range of 5 to 5 the slider gets 4 to 5; Count and ValueChangeCheck keep the extra 4
    // from being chosen.
    slider->SetRange(std::min(least_, most_ - 1), most_);  // the slider's range must not be empty
    changed_ = std::move(changed);
    ShowCount();
}

int AmountChooser::Count() const { return std::max(least_, static_cast<int>(slider->GetValue())); }

void AmountChooser::SetCount(int64_t count) {
    slider->SetValue(static_cast<double>(std::clamp<int64_t>(count, least_, most_)));
}

void AmountChooser::SetEnough(int fewest) {
    fewest_ = fewest;
    ShowCount();
}

void AmountChooser::ValueChangeCheck() {
    if (slider->GetValue() < least_) return slider->SetValue(least_);
    ShowCount();
    changed_();
}

// Shows the chosen number. While the player is typing, only the text's colour changes.
void AmountChooser::ShowCount() {
    // If 5 are needed but at most 3 can be chosen, the second number shown is 5.
    if (!itemSelectCount->IsFocused())
        itemSelectCount->SetText(
            LocalizationMgr::GetTextForKey("UI.LeagueMembersTips", {Count(), std::max(most_, fewest_)}));
    itemSelectCount->TextElement()->SetColor(Count() < fewest_ ? tooFewColor : enoughColor);
}

void AmountChooser::OnSelect() { itemSelectCount->SetText(std::to_string(Count())); }

void AmountChooser::InputNum(const std::string& text) {
    int count = 0;
    const char* end = text.data() + std::min(text.find('/'), text.size());
    // "7/20" gives 7. "12a" stops before the end and gives the smallest number, and a number too
    // large for an int gives the largest.
    const auto read = std::from_chars(text.data(), end, count);
    if (read.ec == std::errc::result_out_of_range) count = text.starts_with('-') ? least_ : most_;
    SetCount(read.ptr == end ? count : least_);
    ShowCount();
}

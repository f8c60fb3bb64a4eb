#include "world/marches/dispatch/CountRow.h"

#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "engine/data/WholeNumber.h"

BIND(CountRow, numInput, numSlider, groupsDigits, OnAdd, OnPlus, OnSliderValueChange, OnValueChange, OnEndEdit)

void CountRow::ShowCount(int64_t owned) {
    owned_ = owned;
    MoveControls(true);
}

void CountRow::MoveControls(bool rewritesField) {
    isMovingControls_ = true;
    numSlider->SetWholeNumbers(true);
    numSlider->SetRange(0, static_cast<double>(std::max<int64_t>(owned_, 1)));  // a slider's range must not be empty
    numSlider->SetValue(static_cast<double>(Count()));
    if (rewritesField) numInput->SetText(groupsDigits ? OvrenUtils::GetStrForNumber(Count()) : std::to_string(Count()));
    isMovingControls_ = false;
}

void CountRow::Choose(int64_t wanted) {
    const int64_t allowed = Offer(std::clamp<int64_t>(wanted, 0, owned_));
    if (allowed != kTaken) Store(allowed);
}

void CountRow::OnAdd() {
    if (Count() < owned_ && Offer(Count() + 1) == kTaken) MoveControls(true);
}

void CountRow::OnPlus() {
    if (Count() > 0) Store(Count() - 1);
    MoveControls(true);
}

void CountRow::OnSliderValueChange(double value) {
    if (isMovingControls_) return;
    Choose(static_cast<int64_t>(value));
    MoveControls(true);
}

// Takes over the typed number. The text in the field is changed only if the number has to be corrected.
void CountRow::OnValueChange(const std::string& text) {
    if (isMovingControls_) return;
    std::string digits = text;
    if (groupsDigits) std::erase(digits, ',');
    const auto typed = ParseWhole<int64_t>(digits);
    Choose(typed.value_or(0));
    const bool isCorrected = typed != Count();
    MoveControls(isCorrected);
    if (!isCorrected) return;
    // If the field was emptied, it now shows 0, which Focus selects, so that the next digit replaces it.
    typed ? numInput->MoveCaretToEnd() : numInput->Focus();
}

void CountRow::OnEndEdit() { MoveControls(true); }

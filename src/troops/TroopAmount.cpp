/*
 * Lets the player choose a count with a slider or by typing it. The slider holds the count; the
 * field is written from it, as "5/20", and what is typed goes to the slider first.
 */
#include "troops/TroopAmount.h"

#include <charconv>

#include "engine/controls/InputField.h"
#include "engine/controls/Slider.h"

BIND(TroopAmount, slider, field, AddCount, ReduceCount, OnSelect, OnEndEditor, ValueChangeCheck)

void TroopAmount::Init(int min, int max, Delegate<void()> changed) {
    // No callback is set while the range changes, so the earlier one isn't called for it.
    changed_ = nullptr;
    slider->SetWholeNumbers(true);
    slider->SetRange(min, std::max(min, max));
    changed_ = std::move(changed);
    ShowCount();
}

int TroopAmount::GetCount() const { return static_cast<int>(slider->GetValue()); }

void TroopAmount::SetCount(int64_t count) { slider->SetValue(static_cast<double>(count)); }

void TroopAmount::ValueChangeCheck() {
    ShowCount();
    changed_();
}

void TroopAmount::ShowCount() { field->SetText(fmt::format("{}/{}", GetCount(), static_cast<int>(slider->Max()))); }

void TroopAmount::OnSelect() {
    field->SetText(std::to_string(GetCount()));
    field->Focus();
}

void TroopAmount::OnEndEditor(const std::string& text) {
    // Text left as "5/20" reads as 5.
    const std::string number = text.substr(0, text.find('/'));
    int count = 0;
    const char* end = number.data() + number.size();
    const auto read = std::from_chars(number.data(), end, count);
    // Too many digits count as the greatest int; an empty text, "12a" or "-3" as 0.
    if (read.ec == std::errc::result_out_of_range && read.ptr == end)
        count = INT32_MAX;
    else if (read.ec != std::errc() || read.ptr != end || count < 0)
        count = 0;
    SetCount(count);
    // Replaces the typed text even if the count is unchanged.
    ShowCount();
}

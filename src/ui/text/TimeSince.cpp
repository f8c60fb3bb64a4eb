/*
 * Keeps one clock on the text's object; a later Show gives it a new time and reuses its timer.
 * Refresh stops the timer once the text differs from the last one written.
 */
#include "ui/text/TimeSince.h"

#include "core/OvrenUtils.h"

BIND(TimeSince)

void TimeSince::Show(Text& text, int64_t serverTime) {
    const auto clock = text.Owner().GetOrAddComponent<TimeSince>();
    clock->text_ = Handle(&text);
    clock->since_ = serverTime;
    clock->Write();
    if (!clock->IsCallPending(&TimeSince::Refresh)) clock->CallEvery(1, &TimeSince::Refresh, 1);
}

void TimeSince::Write() {
    // A time in the future counts as 0, and the upper limit makes the cast to int lossless.
    const int64_t passed = std::clamp<int64_t>(OvrenUtils::GetCurrentSeverTime() - since_, 0, INT32_MAX);
    text_->SetText(OvrenUtils::GetNotOnLineTimeString(static_cast<int>(passed)));
    // Reads the text back, because a callback of an OUIText may have changed it.
    written_ = text_->GetText();
}

void TimeSince::Refresh() { text_->GetText() == written_ ? Write() : CancelCall(&TimeSince::Refresh); }

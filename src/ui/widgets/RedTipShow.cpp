/*
 * Puts a count on a badge: up to 99 in digits, from 100 on as a localized text.
 */
#include "ui/widgets/RedTipShow.h"

#include "ui/text/LocalizationMgr.h"

BIND(RedTipShow, tipText)

namespace {
constexpr int kLargest = 99;
}

void RedTipShow::ShowTips(int count) {
    if (tipText)
        tipText->SetText(count > kLargest ? LocalizationMgr::GetTextForKey("UI.RedPoint99") : std::to_string(count));
    Owner().SetActive(count > 0);
}

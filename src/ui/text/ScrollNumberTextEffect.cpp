/*
 * Counts by a share of the new number. ShowNumber turns the shown number into the first share, and
 * MyUpdate moves it to 1 in steps of 0.2 seconds: from 50 to 200 it begins at 0.25.
 */
#include "ui/text/ScrollNumberTextEffect.h"

#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"

BIND(ScrollNumberTextEffect)

static constexpr float kStep = 0.2f;

void ScrollNumberTextEffect::ShowNumber(int newNum, float timeUse) {
    TimeForScroll = timeUse;
    allNum = newNum;
    curTime = 0;
    // Avoids a division by 0; with a share of 1 the first update shows the 0 at once.
    starValue = newNum == 0 ? 1 : static_cast<float>(ShownNumber()) / static_cast<float>(newNum);
    CancelCall(&ScrollNumberTextEffect::MyUpdate);
    CallEvery(kStep, &ScrollNumberTextEffect::MyUpdate, kStep);
    MyUpdate();
}

// Returns the shown number; 0 if the text is no whole number.
int ScrollNumberTextEffect::ShownNumber() const {
    std::string digits = GetComponent<Text>()->GetText();
    std::erase(digits, ',');
    return ParseWhole(digits).value_or(0);
}

void ScrollNumberTextEffect::MyUpdate() {
    const float part = Lerp(starValue, 1, std::clamp(TimeForScroll * curTime, 0.f, 1.f));
    curTime += kStep;
    // Also true at once for a smaller positive number: from 200 to 50 the share begins at 4. The
    // end uses allNum itself, because a float can't hold every large int exactly.
    const bool isThere = part >= 1;
    if (isThere) CancelCall(&ScrollNumberTextEffect::MyUpdate);
    GetComponent<Text>()->SetText(
        OvrenUtils::GetStrForNumber(isThere ? allNum : static_cast<int>(part * static_cast<float>(allNum))));
}

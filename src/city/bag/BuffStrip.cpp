/*
 * Keeps a row of icons in step with the running buffs and skills. The strip draws itself on
 * creation and again at each ChangeBuff message, each time from a new list of the BuffModel, so it
 * stores no buffs itself.
 */
#include "city/bag/BuffStrip.h"

#include "city/bag/BuffModel.h"
#include "city/bag/TipsBubble.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BuffStrip, buffImgs, buffBg, buffMoreCount, OpenBuff, OpenBuffTips)

void BuffStrip::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::ChangeBuff, this, &BuffStrip::RefreshBuff);
    RefreshBuff();
}

void BuffStrip::OnDestroy() {
    OvrenEventManager::UnRegisterMessage(EventName::ChangeBuff, this, &BuffStrip::RefreshBuff);
}

// When there are more than icons, the last one gives its place to their number.
void BuffStrip::RefreshBuff() {
    const auto model = Model<BuffModel>();
    const auto running = model ? model->GetAllOpenBuff() : std::vector<BuffModel::Running>();
    // With 5 icons and 7 running entries, places is 4, so four icons are used and the text is
    // "+3". With 5 entries, all 5 icons are used.
    const size_t places = running.size() > buffImgs.size() ? buffImgs.size() - 1 : buffImgs.size();
    buffBg->SetActive(!running.empty());
    for (size_t i = 0; i < buffImgs.size(); ++i) {
        const bool isUsed = i < std::min(places, running.size());
        buffImgs[i]->Owner().SetActive(isUsed);
        if (isUsed) running[i]->SetSprite(buffImgs[i]);
    }
    buffMoreCount->Owner().SetActive(running.size() > places);
    // The sizes are unsigned, so std::min keeps the difference from wrapping: 2 entries and 5
    // icons give 2 - 2, a hidden "+0".
    buffMoreCount->SetText(fmt::format("+{}", running.size() - std::min(places, running.size())));
}

void BuffStrip::OpenBuff() { UIManager::OpenMenuUI(UIName::UI_CityBuff); }
void BuffStrip::OpenBuffTips() {
    TipsBubble::Show(UIName::UI_HaveBuff_fulltips, ShowItemTipsEntity::At(*buffBg->Rect(), {}));
}

#pragma once
#include "platform/TranslateManager.h"
#include "social/PlainText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

// Translates a line of the chat or of a thread. It is the line that keeps the result, for its cell may show another one
// by then. `show` is called at once, and with the answer.
template <class Line>
void TranslateLine(const Ref<Line>& line, const std::string& source, const Delegate<void()>& show) {
    line->IsTransLate = true;
    line->TranslateContent = AsPlainLetter(source) + "\n" + Word("UI.InTranslation");
    show();
    TranslateManager::Instance()->Translate(source, [line, show](const std::string& translation) {
        if (translation.empty()) {
            line->IsTransLate = false;
            UIManager::ShowNoticeByLangueKey("Tips.CheatTranslateFail");
        } else {
            line->TranslateContent = AsPlainLetter(translation) + "\n" + Word("UI.TranslationCompleted");
        }
        show();
    });
}

#pragma once
#include "platform/TranslateManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

// Translates a line of the chat or of a private thread. The line stores the result. Then the whole list is refreshed,
// because the cell may show another line by the time the translation arrives.
template <class Line>
void TranslateLine(const Ref<Line>& line, const std::string& source, const Component& cell) {
    const Delegate<void()> show{cell.GetComponentInParents<LoopScrollRect>(), &LoopScrollRect::RefreshCellsInPlaying};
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

// Returns the cell that shows the line now, or nothing if the line is out of view.
template <class Cell, class Line>
Handle<Cell> FindCellOf(const Ref<Line>& line, const Handle<LoopScrollRect>& list) {
    for (const auto& cell : list->Owner().GetComponentsInChildren<Cell>())
        if (cell->Line() == line) return cell;
    return nullptr;
}

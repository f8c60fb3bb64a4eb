/*
 * Lists the languages whose type is 1 and lets the player pick one. A tap on a cell marks it and
 * stores its row in chosen_. SetLanguage then sends the choice to the server, and the language
 * changes here when the callback runs.
 */
#include "ui/LanguageSetUI.h"

#include "core/OvrenEventManager.h"
#include "engine/text/Text.h"
#include "msg/alliance.h"
#include "msg/common.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/LocalizationMgr.h"
#include "ui/LoopScrollRect.h"
#include "ui/UIManager.h"

BIND(LanguageSetCell, Desc)
BIND(LanguageSetUI, loopScrollRect, SetLanguage)
TEMPLATES(LanguageSetCell, "LanguageSet_cell")
TEMPLATES(LanguageSetUI, "LanguageSetting_win")

void LanguageSetCell::ChangeData(int index, const Value& item) {
    DefaultSelected = false;
    BaseItemDataCanSelect::ChangeData(index, item);
    language_ = item.As<Ref<Ovren::GDS::LanguageSet>>();
    Desc->SetText(LocalizationMgr::GetTextForKey(language_->GetName()));
    // The language in use is marked from the start, although chosen_ is still null then.
    language_->GetCode() == LocalizationMgr::GetCode() ? SelectItem() : CancleSelectItem();
}

void LanguageSetUI::InitUIData(const Values&) {
    std::vector<Ref<Ovren::GDS::LanguageSet>> languages;
    for (const auto& [id, row] : LanguageSetManager::Instance()->GetAllDataDict())
        if (row->GetType() == 1) languages.push_back(row);
    loopScrollRect->RegisterHandler([this](Handle<BaseItemData> cell) { BackLanguageID(cell); });
    FillCells(loopScrollRect, languages);
}

void LanguageSetUI::BackLanguageID(Handle<BaseItemData> cell) {
    const auto chosen = Cast<LanguageSetCell>(cell);
    // The cells know nothing of each other, so the window takes the mark from the others to leave
    // one selected.
    for (const auto& other : loopScrollRect->Owner().GetComponentsInChildren<LanguageSetCell>())
        if (other != chosen) other->CancleSelectItem();
    chosen->SelectItem();
    chosen_ = chosen->Language();
}

void LanguageSetUI::SetLanguage() {
    // With no choice, or the language already in use, there is nothing to ask the server.
    if (!chosen_ || chosen_->GetCode() == LocalizationMgr::GetCode()) return CloseUI();
    // The callback holds its own reference to the row and uses nothing of the window, so it
    // doesn't depend on the window still being open.
    AskServer(RouteName::SetLanguage, Msg::SetLanguage{.languageId = chosen_->GetID()}, [language = chosen_] {
        LocalizationMgr::SetCode(language->GetCode());
        // Loaded before the message goes out, so that its receivers find the texts in place.
        LocalizationMgr::StartLoad();
        UIManager::CloseAllUi(UIType::TypeWindow);
        OvrenEventManager::SendMessage(EventName::RefreshLanguageData);
    });
}

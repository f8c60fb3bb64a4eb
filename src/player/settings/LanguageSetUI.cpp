/*
 * Lists the languages of the game or of alliances, tracks the marked one and sends it to the
 * server on confirmation. InitUIData picks the list and sets both ID and CurID to the current
 * language; tapping a cell then changes ID alone. SetLanguage compares the two, so an unchanged
 * choice costs no request.
 */
#include "player/settings/LanguageSetUI.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenEventManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/LanguageSet.h"
#include "gds/LeagueLanguage.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/RoleModel.h"
#include "social/mail/MailModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(LanguageSetCell, Desc)
BIND(LanguageSetUI, loopScrollRect, SetLanguage)

namespace {

// The current row is found by its code, as LocalizationMgr is asked for a code and not for an id.
std::vector<LanguageTypeSet> ListGameLanguages() {
    std::vector<LanguageTypeSet> languages;
    for (const auto& row : Model<RoleModel>()->GetLanguageID(RoleModel::LanguagesOfGame))
        languages.push_back({row->GetID(), row->GetName(), row->GetCode() == LocalizationMgr::GetCode()});
    return languages;
}

// Needs the alliance's record to be present, since its language id decides which row is current.
std::vector<LanguageTypeSet> ListAllianceLanguages() {
    const int current = Model<AllianceModel>()->GetAllianceInfo()->language;
    std::vector<LanguageTypeSet> languages;
    for (const auto& [id, row] : LeagueLanguageManager::Instance()->GetAllDataDict())
        languages.push_back({id, row->GetName(), id == current});
    return languages;
}

}  // namespace

void LanguageSetCell::ChangeData(int index, const Value& item) {
    DefaultSelected = false;
    BaseItemDataCanSelect::ChangeData(index, item);
    language_ = item.As<LanguageTypeSet>();
    Desc->SetText(LocalizationMgr::GetTextForKey(language_.name));
    // The current language is marked until the player chooses another.
    if (CurSelectIndex < 0 && language_.isCurrent) SelectItem();
}

void LanguageSetUI::InitUIData(const Values& parameters) {
    // A window opened without a type shows the player's languages.
    type_ = parameters[0].Or(LanguageSetType::PlayerLanguageSet);
    const auto languages =
        type_ == LanguageSetType::AllianceLanguageSet ? ListAllianceLanguages() : ListGameLanguages();
    // If no row is current, both ids stay -1, and the button then merely closes the window.
    for (const LanguageTypeSet& language : languages)
        if (language.isCurrent) ID = CurID = language.id;
    loopScrollRect->RegisterHandler({this, &LanguageSetUI::BackLanguageID});
    FillCells(loopScrollRect, languages);
}

void LanguageSetUI::BackLanguageID(Handle<BaseItemData> cell) {
    const auto chosen = Cast<LanguageSetCell>(cell);
    // Stores the new id and yields the old one: with 3 marked, a tap on 5 leaves ID at 5 and
    // `before` at 3.
    const int before = std::exchange(ID, chosen->Language().id);
    if (ID == before) return;  // the cell of the marked language has removed its mark or put it back by itself
    for (const auto& other : loopScrollRect->Owner().GetComponentsInChildren<LanguageSetCell>())
        if (other != chosen) other->CancleSelectItem();
    chosen->SelectItem();
}

void LanguageSetUI::SetLanguage() {
    type_ == LanguageSetType::AllianceLanguageSet ? GetAliianceLanguageSet(ID) : SetPlayerLanguageInfo(ID);
}

void LanguageSetUI::SetPlayerLanguageInfo(int id) {
    if (id == CurID) return CloseUI();
    // The callback captures the id and not the window, because its first step closes the windows.
    // The new code must be set before StartLoad, and the mails are requested and the listeners
    // told after that.
    SendOrder(Msg::SetLanguage{.languageId = id}, [id] {
        UIManager::CloseAllUi(UIType::TypeWindow);
        LocalizationMgr::SetCode(LanguageSetManager::Instance()->GetDataByID(id)->GetCode());
        LocalizationMgr::StartLoad();
        Model<MailModel>()->GetMailInfoList(MailTypeSystem, {}, /*isGetAllForTheType=*/true);
        OvrenEventManager::SendMessage(EventName::RefreshLanguageData);
        OvrenTaskManager::Instance()->ChangeLanguage();
    });
}

void LanguageSetUI::GetAliianceLanguageSet(int id) {
    if (id == CurID) return CloseUI();
    // Unlike the player's language, this callback uses the window and is therefore tied to it.
    SendOrder(Msg::SetAllianceLanguage{.languageId = id}, {this, [this] { CloseImmediate(false); }});
}

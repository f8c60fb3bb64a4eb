/*
 * Fills help windows from their first parameter. HelpUI goes by its type: an int32 selects a table
 * row that holds the localization keys of title and text, while a string is shown unchanged under
 * a general title. A parameter of another type leaves the template's texts.
 */
#include "ui/windows/HelpUI.h"

#include "core/OvrenDebug.h"
#include "gds/Help.h"
#include "ui/text/LocalizationMgr.h"

BIND(HelpUI, Title, Desc)
BIND(HelpDescUI, Desc)
BIND(NoFunctionUI)

void HelpUI::InitUIData(const Values& parameters) {
    const Value& page = parameters[0];
    if (page.Is<int32_t>()) ShowTipsByID(page.As<int>());
    if (page.Is<std::string>()) ShowTipsByString(page.As<std::string>());
}

void HelpUI::ShowTipsByID(int id) {
    const auto help = HelpManager::Instance()->GetDataByID(id);
    // An unknown id is only logged; the texts stay as they were.
    if (!help) return OvrenDebug::LogError(std::to_string(id) + "不存在 Help 表中，策划加一下");
    Title->SetText(LocalizationMgr::GetTextForKey(help->GetTitle()));
    Desc->SetText(LocalizationMgr::GetTextForKey(help->GetDesc()));
}

void HelpUI::ShowTipsByString(const std::string& des) {
    Title->SetText(LocalizationMgr::GetTextForKey("Title.Help"));
    Desc->SetText(des);
}

void HelpDescUI::InitUIData(const Values& parameters) {
    if (!parameters.empty()) Desc->SetText(parameters[0].ToText());
}

/*
 * Shows one page of the alliance window at a time and marks tabs whose page has something waiting.
 * With tabs, a page is opened through its tab's change event, which sets the current page and
 * fills it; without tabs it is filled directly. Data notifications fill the current page again.
 */
#include "alliance/AllianceUiController.h"

#include "alliance/AllianceModel.h"
#include "engine/controls/Toggle.h"
#include "net/ModelManager.h"
#include "ui/InfoUiBase.h"

BIND(AllianceUiController, TypesBaseUis, toggls, RedTips)
TEMPLATES(AllianceUiController, "Alliance")

namespace {
enum Page { kHome = 0, kWars = 1 };
}

void AllianceUiController::InitUIData(const Values& parameters) {
    const auto model = Model<AllianceModel>();
    model->RegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
    model->RegisterDataNotify({this, &AllianceUiController::ShowPage});
    // The listeners must be in place before OpenTheToggle, which relies on them to show the page.
    // A tab's position is its page number.
    for (int page = 0; const auto& tab : toggls) {
        tab->onChange.Add({this, [this, page](bool isOn) { ChangePage(page, isOn); }});
        ++page;
    }
    // The page receives these values, page number included, while OpenTheToggle runs. Clearing
    // them afterwards keeps later tab changes and data notifications from repeating the opening
    // parameters.
    childList = parameters;
    OpenTheToggle(parameters[0].Or(0));
    childList.clear();
}

void AllianceUiController::OnResume() {
    BaseUI::OnResume();
    OpenTheToggle(type);
}

void AllianceUiController::OnDestroy() {
    if (const auto model = Model<AllianceModel>()) {
        model->UnRegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
        model->UnRegisterDataNotify({this, &AllianceUiController::ShowPage});
    }
    BaseUI::OnDestroy();
}

void AllianceUiController::OpenTheToggle(int page) {
    // A number without a page falls back to the home page: with two pages, both -1 and 2 give 0.
    type = page >= 0 && page < static_cast<int>(TypesBaseUis.size()) ? page : kHome;
    for (size_t i = 0; i < TypesBaseUis.size(); ++i) TypesBaseUis[i]->Owner().SetActive(static_cast<int>(i) == type);
    if (toggls.empty())
        ShowPage();
    else if (toggls[type]->IsOn())
        toggls[type]->RaiseChange(true);
    else
        toggls[type]->SetOn(true);
    RefreshRedTips();
}

void AllianceUiController::ChangePage(int page, bool isOn) {
    // The chosen tab can't be pressed again, so a press can't switch it off and leave no page.
    toggls[page]->SetInteractable(!isOn);
    if (!isOn) return TypesBaseUis[page]->Hide();
    type = page;
    if (page == kWars) {
        Model<AllianceModel>()->RemoveAllianceRedPoint(AllianceRedPointType::Attacks);
        Model<AllianceModel>()->RemoveAllianceRedPoint(AllianceRedPointType::Defences);
    }
    ShowPage();
}

void AllianceUiController::ShowPage() { TypesBaseUis[type]->InitUIData(childList); }

void AllianceUiController::RefreshRedTips() {
    const auto model = Model<AllianceModel>();
    const auto waits = [&](std::initializer_list<AllianceRedPointType> types) {
        return std::any_of(types.begin(), types.end(), [&](auto one) { return model->IsContainsPoint(one); });
    };
    using enum AllianceRedPointType;
    for (size_t page = 0; page < RedTips.size(); ++page)
        RedTips[page]->SetActive((page == kHome && waits({Applications, Help, Gifts})) ||
                                 (page == kWars && waits({Attacks, Defences})));
}

#include "alliance/members/AllianceUiController.h"

#include "alliance/members/AllianceModel.h"
#include "engine/controls/Toggle.h"
#include "net/ModelManager.h"
#include "ui/windows/InfoUiBase.h"

BIND(AllianceUiController, TypesBaseUis, toggls, RedTips)
TEMPLATES(AllianceUiController, "Alliance")

void AllianceUiController::InitUIData(const Values& parameters) {
    const auto model = Model<AllianceModel>();
    model->RegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
    model->RegisterDataNotify({this, &AllianceUiController::ShowPage});
    for (size_t page = 0; const auto& tab : toggls) {
        tab->onChange.Add({this, [this, page](bool isOn) { ChangePage(page, isOn); }});
        ++page;
    }
    AllianceModel::RefreshTaskMessage();
    childList = parameters;
    OpenTheToggle(static_cast<AlliancePage>(parameters[0].Or(0)));
    childList.clear();
}

void AllianceUiController::OnResume() {
    BaseUI::OnResume();
    OpenTheToggle(static_cast<AlliancePage>(type));
}

void AllianceUiController::OnDestroy() {
    if (const auto model = Model<AllianceModel>()) {
        model->UnRegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
        model->UnRegisterDataNotify({this, &AllianceUiController::ShowPage});
    }
    BaseUI::OnDestroy();
}

void AllianceUiController::OpenTheToggle(AlliancePage page) {
    type = static_cast<size_t>(page);
    if (type >= toggls.size()) type = 0;
    for (size_t i = 0; i < TypesBaseUis.size(); ++i) TypesBaseUis[i]->Owner().SetActive(i == type);
    toggls[type]->IsOn() ? toggls[type]->RaiseChange(true) : toggls[type]->SetOn(true);
    RefreshRedTips();
}

void AllianceUiController::ChangePage(size_t page, bool isOn) {
    toggls[page]->SetInteractable(!isOn);
    if (!isOn) return TypesBaseUis[page]->Hide();
    type = page;
    if (page == static_cast<size_t>(AlliancePage::Wars)) {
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
        RedTips[page]->SetActive((AlliancePage(page) == AlliancePage::Home && waits({Applications, Help, Gifts})) ||
                                 (AlliancePage(page) == AlliancePage::Tasks && model->CheckTaskRedPoint()) ||
                                 (AlliancePage(page) == AlliancePage::Wars && waits({Attacks, Defences})));
}

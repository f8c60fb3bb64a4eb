// The part of the class City that begins the forced tutorial, and shows only the buttons that its steps name.
#include "city/screen/City.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/GuideButton.h"
#include "gds/InitialGuide.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"

void City::CheckNewPlayerGuide() {
    const auto guide = UIManager::GetGuideManager();
    const GuideManager::StepObserver observer(this, &City::CheckGuideAction);
    const bool isNew = Model<PlayerInfoModel>()->GetFTE(), isRunning = bool(guide->PlayerGuide());
    if (!isNew) {
        CheckGuideAction(nullptr);
    } else if (isRunning) {
        HideAllGuideBtton();
        guide->SetGuideButtonCheck(observer);
        CheckGuideAction(InitialGuideManager::Instance()->GetDataByID(guide->CurFteStep));
    } else {
        guide->CheckGuide(GuideId::Tutorial, false, observer);
    }
    if (isRunning) std::exchange(guide->WaitEventHandler, nullptr)();
}

Handle<NewPlayerGuide> City::GetNewPlayerGuide() const { return NewPlayerGuide::Running(); }

void City::CheckGuideAction(const Ref<Ovren::GDS::InitialGuide>& guide) {
    for (const auto& button : Owner().GetComponentsInChildren<GuideButton>(true)) {
        const bool isNamed = !guide || std::ranges::count(guide->GetOpenFunction(), button->Name()) > 0;
        button->Owner().SetActive(isNamed);
    }
}

void City::HideAllGuideBtton() {
    for (const auto& button : Owner().GetComponentsInChildren<GuideButton>(true)) button->Owner().SetActive(false);
}

void City::ShowWorldMapBtns() {
    HideAllGuideBtton();
    for (const auto& button : WorldBtns) button->SetActive(true);
}

void City::ShowCityMapBtns() {
    HideAllGuideBtton();
    for (const auto& button : CityBtns) button->SetActive(true);
}

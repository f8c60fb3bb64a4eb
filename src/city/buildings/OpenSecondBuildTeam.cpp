#include "city/buildings/OpenSecondBuildTeam.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(OpenSecondBuildTeam, Time, slider)
TEMPLATES(OpenSecondBuildTeam, "OpenVipBuildingQueue_win")

static constexpr int kQuickUse = 15;

void OpenSecondBuildTeam::InitUIData(const Values&) {
    InitQuickUse();
    Refresh();
    CallEvery(1, &OpenSecondBuildTeam::CountDown, 1);
}

void OpenSecondBuildTeam::Refresh() {
    CountDown();
    ShowOffers({.quickUseItemId = kQuickUse});
}

void OpenSecondBuildTeam::CountDown() {
    const auto buildings = Model<BuildingInfoModel>();
    const int64_t end = buildings->GetSecondTeamTime(), left = end - OvrenUtils::GetCurrentSeverTime();
    const int64_t whole = std::max<int64_t>(1, end - buildings->GetSecondTeamStartTime());
    Time->SetText(left > 0 ? OvrenUtils::GetHoursString(static_cast<int>(left))
                           : LocalizationMgr::GetTextForKey("Tips.NotOpened"));
    slider->SetFraction(left > 0 ? static_cast<double>(left) / static_cast<double>(whole) : 0);
}

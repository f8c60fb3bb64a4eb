/*
 * Fills the windows about a march on the radar and keeps their countdown current. InitUIData
 * stores the march in `raderInfo`, which the other methods read, so it must run before Ask and
 * StartCountdown. From then on Time runs once a second, until the window closes on the event that
 * the march was deleted.
 */
#include "world/marches/detail/RadarMarchWindow.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/RaderModel.h"

BIND(TroopDetailUIData, headImage, levelText, nameText, descText, coordinateText)
BIND(RadarMarchWindow, progress, fillImage, timeText, CoordinaJump)

void TroopDetailUIData::InitUIData(const Values& parameters) {
    raderInfo = parameters[0].As<Ref<Msg::RaderInfo>>();
    RoleModel::SetHeadImage(headImage, raderInfo->photo);
    levelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {raderInfo->playLevel}));
    nameText->SetText(OvrenUtils::CovrtToALlName(raderInfo->allianceName, raderInfo->userName));
    descText->SetText(raderInfo->raderDesc.empty() ? "" : LocalizationMgr::GetTextForKey(raderInfo->raderDesc));
    coordinateText->SetText(
        Word("UI.TextAndRest", {Word("UI.Coordinate"), OvrenUtils::GetPos({.x = raderInfo->x, .y = raderInfo->y})}));
}

void RadarMarchWindow::InitUIData(const Values& parameters) {
    // Must come first, because it sets `raderInfo`. It also writes the coordinate text, which is
    // replaced below.
    TroopDetailUIData::InitUIData(parameters);
    AddEventHandler(EventName::Delete_RaderData, &RadarMarchWindow::DeleteRaderData);
    coordinateText->SetText(Word("UI.LeagueCoordinate", {RaderModel::PlaceText(raderInfo->x, raderInfo->y)}));
}

void RadarMarchWindow::Ask(const std::string& barSprite, Delegate<void(const Msg::RebarArmyInfo&)> show) {
    fillImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(barSprite, AssetManager::Atlas_Common));
    Model<RaderModel>()->LookRebarArmyInfoData(raderInfo->marchId, std::move(show));
}

void RadarMarchWindow::StartCountdown() {
    // Ends a countdown that is already running, so that a second call doesn't start another beside
    // it.
    CancelCall(&RadarMarchWindow::Time);
    CallEvery(1.0, &RadarMarchWindow::Time);
    // Shows the time at once instead of after the first second.
    Time();
}

void RadarMarchWindow::Time() {
    // The model may hold newer data for this march, such as another time of arrival.
    raderInfo = Model<RaderModel>()->Newest(raderInfo);
    const int64_t now = OvrenUtils::GetCurrentSeverTime(), left = RaderModel::ArrivalOf(*raderInfo) - now;
    // At exactly 0 the countdown is still shown; after that the bar is emptied.
    if (left < 0) {
        progress->SetValue(0);
        return timeText->SetText(LocalizationMgr::GetTextForKey("UI.NoDisplayTime"));
    }
    timeText->SetText(OvrenUtils::GetHoursString(static_cast<int>(left)));
    // A march that started at 1000 and needs 200 seconds is at 50 / 200 = 0.25 at 1050. The cast
    // avoids whole-number division, and the minimum of 1 a division by zero.
    progress->SetValue(static_cast<double>(now - raderInfo->starTime) / std::max(raderInfo->needTime, 1));
}

void RadarMarchWindow::DeleteRaderData(const Value& marchId) {
    // The event can name another march, which must not close this window.
    if (marchId.As<std::string>() == raderInfo->marchId) CloseImmediate(false);
}

void RadarMarchWindow::CoordinaJump() {
    if (raderInfo->x != 0 && raderInfo->y != 0)
        OvrenUtils::CheckPointOfWorldMap({.x = raderInfo->x, .y = raderInfo->y});
}

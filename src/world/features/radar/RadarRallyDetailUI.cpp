/*
 * Shows one rally with its leader, target, countdown and armies. For a rally on the radar,
 * raderInfo is set and the army data is requested first; the answer fills the window. For a rally
 * on the map, the parameters already hold everything, and raderInfo stays null. The countdown and
 * the jump to the map use that difference to choose between the radar's live entry and the values
 * stored at opening.
 */
#include "world/features/radar/RadarRallyDetailUI.h"

#include "alliance/war/rally/RallyTarget.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/Landmark.h"
#include "world/features/RaderModel.h"
#include "world/features/radar/RallyCells.h"

BIND(RadarRallyDetailUI, HeadIcon, fillImg, Name, Level, Desc, coordina, Number, Score, time, slider, NumberPeople,
     TroopRallyDetail, MoveToPoint)

namespace {

// Returns the armies of a rally, the leader's army first.
std::vector<Ref<Msg::MarchDetail>> ArmiesOfRally(const Ref<Msg::MarchDetail>& rally) {
    // The message keeps the leader's march outside rallyMarchs, so it is put in front: a rally
    // with two joined marches gives three armies.
    std::vector armies{rally};
    armies.insert(armies.end(), rally->rallyMarchs.begin(), rally->rallyMarchs.end());
    return armies;
}

template <class Cell>
Handle<Cell> AddRallyCell(std::string_view name, const Handle<SceneObject>& parent) {
    return AssetManager::Instance()
        ->LoadPrefab(name, AssetManager::NewPrefab_Path)
        ->Instantiate(parent)
        ->GetComponent<Cell>();
}

}  // namespace

void RadarRallyDetailUI::InitUIData(const Values& parameters) {
    if (parameters[0].Is<Ref<Msg::RaderInfo>>()) {
        raderInfo = parameters[0].As<Ref<Msg::RaderInfo>>();
        // Registered only for radar rallies, so DeleteRaderData can rely on raderInfo being set.
        AddEventHandler(EventName::Delete_RaderData, &RadarRallyDetailUI::DeleteRaderData);
        Model<RaderModel>()->LookRebarArmyInfoData(raderInfo->marchId, {this, &RadarRallyDetailUI::RedarMassDetails});
    } else if (parameters.size() >= 3) {
        MarchTroopDetail(*parameters[0].As<Ref<Msg::S2CWorldGetMarch>>(), parameters[1].As<int64_t>(),
                         parameters[2].As<int64_t>());
    }
}

void RadarRallyDetailUI::RedarMassDetails(const Msg::RebarArmyInfo& answer) {
    const Army& army = answer.army;
    SetNumScore(*army);
    // The heading, target and countdown come from the radar entry, so they are filled only if the
    // answer's leader is the player named there. The soldier counts and the army list are shown in
    // either case.
    if (army->userInfo && army->userInfo->userid == raderInfo->playerId) {
        InitMarchDetail(raderInfo->photo, raderInfo->playLevel);
        SetMarchName(raderInfo->allianceName, raderInfo->userName);
        Desc->SetText(Word("UI.MassAttackRaid", {RaderModel::AttackType(*raderInfo)}));
        SetMarchPoint(raderInfo->x, raderInfo->y, "UI.Coordinate");
        StartCountdown(raderInfo->starTime, raderInfo->needTime);
        UpdateTroopNumbers(army);
    }
    UpdateTroop(army, /*showsEffects=*/true);
}

// Expects desInfo, its point and the leader's userInfo to be present, as they are dereferenced
// without a check.
void RadarRallyDetailUI::MarchTroopDetail(const Msg::S2CWorldGetMarch& march, int64_t startTime, int64_t endTime) {
    const Army& army = march.detail;
    const Msg::MarchDesInfo& target = *army->desInfo;
    const auto landmark = Landmark::Of(target.mapType, target.cid);
    SetNumScore(*army);
    InitMarchDetail(army->userInfo->head, army->userInfo->level);
    SetMarchName(army->userInfo->allianceShortName, army->userInfo->userName);
    const bool isBoss = RallyTarget::KindOf(target.mapType) == RallyTarget::Boss;
    const auto boss = isBoss ? BossManager::Instance()->GetDataByID(target.cid) : nullptr;
    // A landmark's name comes first, then the translated name of a boss; otherwise the target is
    // named by its userName.
    Desc->SetText(Word("UI.MassAttackInfo", {landmark ? landmark->name
                                             : boss   ? Word(boss->GetName())
                                                      : target.userName}));
    SetMarchPoint(target.point->x, target.point->y, "Tips.Location");
    // The countdown takes a duration, not an end: a start of 1000 and an end of 1600 give 600
    // seconds.
    StartCountdown(startTime, endTime - startTime);
    UpdateTroopNumbers(army);
    UpdateTroop(army, /*showsEffects=*/false);
}

void RadarRallyDetailUI::SetNumScore(const Msg::MarchDetail& detail) {
    Number->SetText(fmt::format("{}/{}", OvrenUtils::GetStrForNumber(detail.rallyCurSoldierCount),
                                OvrenUtils::GetStrForNumber(detail.rallyMaxSoldierCount)));
    Score->SetText(OvrenUtils::OutOf(detail.rallyPlayerCount, detail.rallyPlayerMax));
}

void RadarRallyDetailUI::InitMarchDetail(int head, int level) {
    RoleModel::SetHeadImage(HeadIcon, head);
    Level->SetText(Word("UI.Level", {level}));
}

void RadarRallyDetailUI::SetMarchName(const std::string& allianceName, const std::string& name) {
    Name->SetText(OvrenUtils::CovrtToALlName(allianceName, name));
}

void RadarRallyDetailUI::SetMarchPoint(int x, int y, std::string_view key) {
    // Stored for MoveToPoint, which has no radar entry to read from if the rally was opened from
    // the map.
    GridX = x;
    GridY = y;
    // The key also selects the format: radar rallies show a place text, while map rallies show
    // plain coordinates, or question marks if both are 0.
    if (key == "UI.Coordinate")
        return coordina->SetText(Word("UI.TextAndRest", {Word(key), RaderModel::PlaceText(x, y)}));
    coordina->SetText(x == 0 && y == 0 ? Word(key, {"??", "??"}) : Word(key, {x, y}));
}

// Cells are only added, here and in UpdateTroop, so each of the two may run only once per opening
// of the window.
void RadarRallyDetailUI::UpdateTroopNumbers(const Army& detail) {
    fillImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("Main_prs_Red", AssetManager::Atlas_Common));
    for (const Army& army : ArmiesOfRally(detail))
        AddRallyCell<RallyNumberDetailInfoCell>("RallyNumberDetail_cell", NumberPeople)
            ->SetMarchData(*army, detail->userInfo->userid);
}

void RadarRallyDetailUI::UpdateTroop(const Army& detail, bool showsEffects) {
    for (const Army& army : ArmiesOfRally(detail)) {
        const auto cell = AddRallyCell<RallyArmyDetailInfoCell>("RadarTroopRallyDetail_cell", TroopRallyDetail);
        // Set before SetItem, so that the cell already knows its mode when it receives the army.
        // Rally details and effects exclude each other.
        cell->IsShowRallyInfo = !showsEffects;
        cell->SetItem(0, army);
        cell->ShowEffectGo(showsEffects);
    }
}

void RadarRallyDetailUI::StartCountdown(int64_t start, int64_t seconds) {
    StarTime = start;
    NeedTime = seconds;
    CallEvery(1.0, &RadarRallyDetailUI::Time);
    // The first repeat comes after a second; this call fills the text and the bar at once.
    Time();
}

void RadarRallyDetailUI::Time() {
    if (raderInfo) {
        // The radar entry can be replaced while the window is open, so its times are read again at
        // each tick. A map rally keeps the times given to StartCountdown.
        raderInfo = Model<RaderModel>()->Newest(raderInfo);
        StarTime = raderInfo->starTime;
        NeedTime = raderInfo->needTime;
    }
    // With a start of 1000, a duration of 600 and a server time of 1450, 150 seconds are left.
    const auto left = static_cast<int>(StarTime + NeedTime - OvrenUtils::GetCurrentSeverTime());
    time->SetText(left < 0 ? Word("UI.NoDisplayTime") : OvrenUtils::GetHoursString(left));
    // Those 150 of 600 seconds put the bar at 0.75. The lower bound of 1 prevents a division by
    // zero when the duration is 0.
    slider->SetValue(1 - left / std::max(static_cast<double>(NeedTime), 1.0));
}

void RadarRallyDetailUI::DeleteRaderData(const Value& marchId) {
    // The event reports any march that leaves the radar, so the id decides whether it concerns
    // this window.
    if (marchId.As<std::string>() == raderInfo->marchId) CloseImmediate(false);
}

void RadarRallyDetailUI::MoveToPoint() {
    // Time keeps raderInfo current, so for radar rallies the jump goes to the latest known place.
    const Msg::WPoint tile =
        raderInfo ? Msg::WPoint{.x = raderInfo->x, .y = raderInfo->y} : Msg::WPoint{.x = GridX, .y = GridY};
    if (tile.x != 0 && tile.y != 0) OvrenUtils::CheckPointOfWorldMap(tile);
}

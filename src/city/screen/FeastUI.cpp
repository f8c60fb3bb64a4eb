/*
 * Describes the player's great moments as Feast values and celebrates one in a window with a
 * stage. The factories take texts and models from the game's tables, and may find that nothing is
 * due. The value then travels as the window's parameter to InitUIData, which marks it as seen,
 * completes its place and lets Show build the stage. UIManager holds that stage outside the
 * window, so OnExit has to destroy it.
 */
#include "city/screen/FeastUI.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/motion/Animator.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/centre/EventScene.h"
#include "gds/ActivityCenter.h"
#include "gds/CastleDefense.h"
#include "gds/ModelShowParameter.h"
#include "gds/PlotTask.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "rules/ActivityType.h"
#include "rules/BuildType.h"
#include "rules/MapRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(FeastUI, meaning, lands)

namespace {

constexpr int kDaysOfSeason = 28;
// Both are in seconds, like the server time, so a season counts as new for 259200 seconds.
constexpr int64_t kDay = 86400, kNew = 3 * kDay;  // a season is celebrated in its first days
// Keys of the player's settings. A renamed key no longer finds the number that was saved under the
// old one.
constexpr const char *kSeenSeason = "season_feast", *kSeenRaid = "raid_feast";
// Sizes of the models, as multiples of their own.
constexpr float kTitan = 1.14f, kMonument = 0.275f, kQuarters = 0.44f;

constexpr int kRaisesSword = 3;  // number of the titan's clip

// Returns the running event of this type that lasts for the whole season, or nothing.
Ref<Msg::ActivityInfo> EventOfSeason(int type) {
    // Shorter events of the same type and events without a table row are passed over. The first
    // match wins.
    for (const auto& activity : Model<ActivityModel>()->GetActivityInfosForType(type)) {
        const auto row = ActivityCenterManager::Instance()->GetDataByID(activity->id);
        if (row && row->GetLastDay() == kDaysOfSeason) return activity;
    }
    return nullptr;
}

}  // namespace

// Compares for equality, so each new number makes the feast unseen again. A feast without a key is
// never seen.
bool Feast::IsSeen() const { return !onceAs.empty() && PlayerPreferenceData::GetIntFromPref(onceAs) == number; }

// The season's traders sell its great prize, a plating for the titan, who wears it at the feast.
std::optional<Feast> Feast::OfNewSeason() {
    const auto season = EventOfSeason(ActivityType::OperatorTasks),
               traders = EventOfSeason(ActivityType::ExChangeActivity);
    // Both events are needed: the season gives the texts and the start, the traders give the
    // prize. A season exactly three days old is still celebrated.
    if (!season || !traders || OvrenUtils::GetCurrentSeverTime() - season->startTime > kNew) return std::nullopt;
    // This row and the traders' row exist, because EventOfSeason returns only events whose row it
    // has found.
    const auto row = ActivityCenterManager::Instance()->GetDataByID(season->id);
    // The plating must come first in the traders' displayed rewards: its item leads to the titan's
    // appearance, and that leads to the model.
    const auto prize = ActivityCenterManager::Instance()->GetDataByID(traders->id)->GetRewardDisplay().at(0);
    const auto plating = TitanAppearanceManager::Instance()->GetDataByID(TitanModel::SkinOfItem(prize));
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(plating->GetModel());
    // The place stays empty here and is filled in by InitUIData from the season's id. The number
    // is the start in whole days: a start at second 1728000 gives 20, so the next season has
    // another number and is celebrated again.
    const Feast feast{.headline = Word(row->GetActivityTitle()),
                      .meaning = Word(row->GetActivityDesc()),
                      .stage = "Feast",
                      .season = season->id,
                      .model = look->GetBattelModel(),
                      .folder = AssetManager::Lanceguard_Model_Path,
                      .scale = kTitan,
                      .onceAs = kSeenSeason,
                      .number = static_cast<int>(season->startTime / kDay)};
    return feast.IsSeen() ? std::nullopt : std::optional(feast);
}

// Has no key in the settings, so it is shown each time. The level above 0 makes Show treat the
// model as a building.
Feast Feast::OfMonument(int level) {
    return {.headline = Word("Feast.Monument"),
            .meaning = Word("Feast.Monument.Des"),
            .stage = "FeastOfBuilders",
            .place = "MomentFeast",
            .model = BuildingInfoModel::GetBuildingTypeForId(BuildType::Bunker)->GetModel(),
            .folder = AssetManager::BuildingModle_path,
            .scale = kMonument,
            .level = level};
}

std::optional<Feast> Feast::OfVictory(const Msg::PushWorldMarchBattle& fight) {
    constexpr int kWon = 1, kByPlayer = 1;
    const bool isScout = fight.marchType == static_cast<int>(Msg::MarchType::Scout);
    // Lost fights, fights of another attack type and scouting have no feast.
    if (fight.result != kWon || fight.attackType != kByPlayer || isScout) return std::nullopt;
    if (fight.desType == MapRules::City) {
        // The number keeps its default of 1, so once it is saved, later raids find the feast seen.
        const Feast feast{.headline = Word("Feast.Raid"),
                          .meaning = Word("Feast.Raid.Des"),
                          .stage = "FeastOfRaiders",
                          .place = "MomentCity",
                          .onceAs = kSeenRaid};
        return feast.IsSeen() ? std::nullopt : std::optional(feast);
    }
    const bool isCastle = fight.desType == MapRules::Capital || fight.desType == MapRules::KingsCity ||
                          fight.desType == MapRules::Barrack;
    // Stays null for other targets and also for a castle without a table row. Both end without a
    // feast.
    const auto castle = isCastle ? CastleDefenseManager::Instance()->GetDataByID(fight.desCid) : nullptr;
    if (!castle) return std::nullopt;
    // Without a model, only the stage itself is shown. Without a key, each conquest is celebrated.
    return Feast{.headline = Word("Feast.Castle", {Word(castle->GetName())}),
                 .meaning = Word("Feast.Castle.Des"),
                 .stage = "FeastOfConquerors",
                 .place = "Summit"};
}

Feast Feast::OfChapter(const Ovren::GDS::PlotTask& chapter) {
    // The level is fixed for the picture and doesn't follow the player's own building.
    const Feast quarters{.stage = "FeastOfBuilders",
                         .place = "MomentCamp",
                         .model = BuildingInfoModel::GetBuildingTypeForId(BuildType::Cabin)->GetModel(),
                         .folder = AssetManager::BuildingModle_path,
                         .scale = kQuarters,
                         .level = 5};
    const Feast titan{
        .stage = "Feast", .place = "MomentCity", .model = "Titan", .folder = AssetManager::Lanceguard_Model_Path};
    const Feast runaway{.stage = "Feast",
                        .place = "Summit",
                        .model = "Husk_Runaway",
                        .folder = AssetManager::Chaos_Model_Path,
                        .pose = "Beaten",
                        .scale = kTitan};
    const Feast crew{.stage = "Crew", .place = "MomentFeast"};
    // The order is that of the chapters: chapter 1 shows the quarters, 2 the crew, 3 the titan and
    // 4 the runaway. From chapter 5 on, the crew is shown again.
    const Feast* const feasts[] = {&quarters, &crew, &titan, &runaway};
    const auto number = static_cast<size_t>(chapter.GetID());
    Feast feast = number <= std::size(feasts) ? *feasts[number - 1] : crew;
    // Only the headline depends on the chapter's name. The meaning stays empty in these feasts.
    feast.headline = Word("Story.Done", {Word(chapter.GetName())});
    return feast;
}

// Works in any window that has objects named "headline" and "backdrop", so it leaves the text of
// the meaning to the caller.
void Feast::Show(const SceneObject& window) const {
    window.FindInside("headline")->GetComponent<Text>()->SetText(headline);
    window.FindInside("backdrop")
        ->GetComponentInChildren<RoundedPanel>()
        ->SetTexture(AssetManager::Instance()->LoadTexture2D(place, ".jpg", "Places/"));
    // The stage must come first, because the model is placed into its object "middle".
    UIManager::ShowWorldModel(stage, AssetManager::Platform_Model_Path, 2);
    UIManager::ResetModelCamera(0, 1.45f, -15.3f, 33.5f);
    if (model.empty()) return;
    const auto middle = UIManager::GetWorldModelObject()->FindInside("middle");
    const auto shown = AssetManager::Instance()->LoadPrefab(model, folder)->Instantiate(middle);
    shown->SetLocalScale(Vector3(scale));
    // Buildings leave here: their look comes from the parts of their level, not from an animation.
    if (level > 0) {
        shown->SetLocalAngles({0, 180, 0});  // doors are at the side from which players see the city
        return shown->GetComponent<BaseBuilding>()->ShowPartsOf(level);
    }
    const auto animator = shown->GetComponentInChildren<Animator>();
    // A model without an animator simply stands still.
    if (!animator) return;
    pose.empty() ? animator->SetInteger("win", kRaisesSword) : animator->Play(pose);
}

void FeastUI::InitUIData(const Values& parameters) {
    // This is a copy, because the place may be changed below.
    auto feast = parameters[0].As<Feast>();
    // Saves when the window opens, not when it closes. If the same feast is waiting a second time,
    // LocalPopHintManager then finds it seen and skips it.
    if (!feast.onceAs.empty()) PlayerPreferenceData::SaveIntToPref(feast.onceAs, feast.number);
    meaning->SetText(feast.meaning);
    // Must happen before Show, which loads the picture by this name. Feasts without a season's row
    // keep the place that their factory chose.
    if (const auto season = ActivityCenterManager::Instance()->GetDataByID(feast.season))
        feast.place = "Land" + lands->PlaceOf(*season);
    feast.Show(Owner());
    // Comes after Show, because the flags belong to the stage that it creates. Without an
    // alliance, they stay as they are in the model.
    if (const auto& alliance = Model<AllianceModel>()->GetAllianceInfo())
        AllianceLogoImageGroup::PaintFlags(*UIManager::GetWorldModelObject(), alliance->logo);
}

void FeastUI::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}

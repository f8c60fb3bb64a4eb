#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/BattlePace.h"
#include "battle/screen/CameraController.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/input/Input.h"
#include "engine/input/TouchHold.h"
#include "engine/motion/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "ui/windows/UIManager.h"

namespace {

// World units. The heroes stand in the first row, troops behind the gaps between them, the titan in the back.
constexpr float kBeforeRuin = 17, kNearRow = -3, kBehind = 2.4f, kFarBehind = 5;
// Distance of the titan from the middle, where the stars would hide his head.
constexpr float kBesideStars = 8.4f;
// At the end of a chapter: how far behind the heroes its boss sits, how far beside it the titan stands, and half the
// gap between the troops in which one sees the boss.
constexpr float kBossBehind = 8, kBesideBoss = 7, kBossGap = 3.6f;
// A chapter's end is celebrated under fireworks, and under another sky than that of the chapters around it. The light
// of each sky: a violet night, an orange dusk, northern lights, a rosy dawn, a blue night.
constexpr Color kSkies[] = {
    {0.62f, 0.7f, 1, 1}, {1, 0.74f, 0.58f, 1}, {0.6f, 0.95f, 0.88f, 1}, {1, 0.8f, 0.84f, 1}, {0.64f, 0.8f, 1, 1}};
constexpr float kMoonStrength = 0.8f;
constexpr float kHeroGap = 2.7f;
// Sizes of the winning heroes and of the titan, as multiples of their sizes in the fight.
constexpr float kPosing = 0.77f, kTitanPosing = 0.62f;
constexpr size_t kMostTroops = 6;
constexpr double kCheersBegin = 3.6;  // seconds until a hero cheers, as the last chord of the victory's tune fades
// The camera stands this far before the heroes and this high above the ground, and comes a little nearer.
constexpr float kDistance = 17, kHeight = 3.7f, kApproach = 1.5f, kApproachTime = 7;
constexpr float kPitch = 8.6f, kPitchWithoutRewards = 0.5f;  // degrees
// At the end of a chapter, the face of the beaten boss has to fit between the stars and the rewards: the camera's pitch
// in degrees, and the factor for its field of view.
constexpr float kPitchWithBoss = 5.5f, kWiderWithBoss = 1.5f;
// At first, the heroes fill the picture below the stars. With the last chord of the victory's tune, the camera moves
// back, and the rewards come. World units, degrees, seconds.
constexpr Vector3 kBeforeFaces{0, 2.75f, -9.2f};
constexpr float kFacesPitch = 2;
constexpr float kFacesShow = 1.6f, kMovesBack = 0.7f;
// A warm lamp before the winners, so that their faces aren't grey on a field at night. Its place relative to the middle
// of the heroes, and its range, in world units.
constexpr Vector3 kLampPlace{-3, 7, -11};
constexpr float kLampRange = 34, kLampStrength = 1.15f;
constexpr Color kLampColor{1, 0.68f, 0.38f, 1};
// After a defeat, the camera shows the player's burning base, below the advice in the window: its distance from the
// base and its height in world units, and its pitch in degrees.
constexpr float kRuinDistance = 25.6f, kRuinHeight = 7.4f, kRuinPitch = 11.5f;
// The titan's landing. Real seconds: until the battle runs at its usual speed again, until the camera turns back, and
// for the camera's way there and back. Until then the battle runs at the speed kTitanPace.
constexpr double kTimeRunsOn = 1.9, kTitanStays = 2.5, kToTitan = 0.45;
constexpr float kTitanPace = 0.3f;
// The speed at which the base that decides the battle blows up, and the real seconds for which it lasts.
constexpr float kLastBlowPace = 0.35f;
constexpr double kLastBlow = 0.8;
// The real seconds for which the battle nearly stands still when a skill of the player hits, and the seconds until the
// next skill can have that effect.
constexpr double kHold = 0.11, kBetweenHolds = 1;
// Place of the camera from which it sees the titan's face, relative to the titan, and the height at which it looks.
// The fallen don't hide him from there. World units.
constexpr Vector3 kBeforeTitan{13.5f, 2.4f, -14.5f};
constexpr float kTitanChest = 5.2f;
constexpr float kRoomOfTitan = 4.5f;  // radius around the titan in which no other fighter is shown; world units

void Show(const UnitController& unit, bool isShown) {
    unit.Owner().SetActive(isShown);
    if (unit.subUnit) unit.subUnit->Owner().SetActive(isShown);
}

// Hides all figures and things that cover `subject` for a camera at `eye`, such as husks or a brazier, and all figures
// nearer to `subject` than `room`. Things lower than kFlat, such as flowers, stay. Adds what it hides to `hidden`, for
// ShowAgain.
void ClearView(Vector3 subject, float room, Vector3 eye, std::vector<Handle<Renderer>>& hidden) {
    constexpr float kClear = 2.5f, kBeside = 16, kBehindEye = 5, kFlat = 0.9f;
    constexpr float kHighest = 6;  // nothing else covers the subject
    const Vector3 level(1, 0, 1), way = (subject - eye) * level;
    const float distance = glm::length(way);
    const std::vector<Renderer*> all(Renderer::All().begin(), Renderer::All().end());
    for (Renderer* part : all) {
        const auto unit = part->GetComponentInParents<UnitController>();
        const auto bounds = part->Bounds();
        const Vector3 place = unit ? unit->figure->Position() : bounds.Center();
        const Vector3 from = (place - eye) * level;
        const float depth = glm::dot(from, way) / distance;
        const bool isBefore = depth > -kBehindEye && depth < distance - kClear;
        const bool isHigh = unit || (bounds.max.y > kFlat && place.y < kHighest);
        const bool isCovering = isBefore && isHigh && glm::distance(from, way * (depth / distance)) < kBeside;
        const float apart = glm::distance(from, way);  // 0 for the subject itself
        const bool isTooNear = unit && apart > 0 && apart < room;
        if (!isCovering && !isTooNear) continue;
        part->SetEnabled(false);
        hidden.push_back(part);
    }
}

// Shows what ClearView has hidden.
void ShowAgain(std::vector<Handle<Renderer>>& hidden) {
    for (const auto& part : std::exchange(hidden, {}))
        if (part) part->SetEnabled(true);
}

// Returns the light of the field that casts shadows, or null.
Light* FindSun() {
    const auto isSun = [](const Light* light) {
        return light->kind == Light::Kind::Directional && light->castsShadows;
    };
    const auto sun = std::ranges::find_if(Light::All(), isSun);
    return sun != Light::All().end() ? *sun : nullptr;
}

void DimSun(Color light) {
    Light* const sun = FindSun();
    if (!sun) return;
    sun->color = light;
    sun->intensity = kMoonStrength;
}

// The colder the light of the field, the stronger is the lamp.
void PlaceLamp(Vector3 place) {
    const Light* const sun = FindSun();
    const float coldness = sun ? sun->color.b / sun->color.r : 1;
    const auto lamp = SceneObject::Create("Lamp of the winners")->AddComponent<Light>();
    lamp->Owner().SetPosition(place);
    lamp->kind = Light::Kind::Point;
    lamp->color = kLampColor;
    lamp->intensity = kLampStrength * coldness;
    lamp->range = kLampRange;
    lamp->castsShadows = false;
}

Tweener LookFrom(Vector3 place, float pitch) {
    const auto& camera = CameraController::Instance();
    if (!camera) return {};
    camera->PauseUpdateFlag = true;
    SceneObject& eye = camera->camera->Owner();
    eye.SetPosition(place);
    eye.SetAngles({pitch, 0, 0});
    return Tweener::Move(&eye, place + Vector3(0, 0, kApproach), kApproachTime).SetEase(Ease::OutCubic);
}

}  // namespace

// Shows the beaten boss of the chapter at `place`, with flags and fireworks. It is another model of the boss, because
// the unit that has fallen in the battle may have sunk into the ground by now.
void OvrenRTSManager::ShowBeatenBoss(Vector3 place) const {
    const size_t sky = static_cast<size_t>(std::max(mission->GetChapter() - 1, 0)) % std::size(kSkies);
    const std::string name = sky > 0 ? fmt::format("ef_Mod_ChapterEnd_{}", sky + 1) : "ef_Mod_ChapterEnd";
    const auto scene = BattleNames::Create(name, AssetManager::Art_ModelEffect_Path);
    scene->SetPosition(place);
    const auto row = HeroNewManager::Instance()->GetDataByID(mission->GetBOSSID());
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(row->GetModelID());
    const auto boss =
        BattleNames::Create(look->GetBattelModel(), AssetManager::Chaos_Model_Path, scene->FindInside("seat"));
    boss->GetComponent<Animator>()->Play("Beaten");
    DimSun(kSkies[sky]);
}

void OvrenRTSManager::ShowWinners(bool isChapterOver) {
    std::vector<Handle<UnitController>> heroes, troops;
    for (const auto& unit : unitManager->GetAttackLiveUnit())
        if (!unit->isTitan) (unit->isHero ? heroes : troops).push_back(unit);
    troops.resize(std::min(troops.size(), kMostTroops));
    for (const auto* units : {&unitManager->AttackUnitList(), &unitManager->DefenderUnitList()})
        for (const auto& unit : *units)
            if (unit && (unit->IsLive() || unit->group == Attack_Group) && !unit->isTitan) Show(*unit, false);

    const auto goal = unitManager->GetEnemyGoal();
    const Vector3 middle((goal ? goal->Owner().Position().x : GetMaxXSize()) - kBeforeRuin, 0, kNearRow);
    const bool isBossShown = isChapterOver && mission->GetBOSSID() > 0;
    const auto lineUp = [&](const std::vector<Handle<UnitController>>& row, float gap, float behind, float aside) {
        const size_t left = (row.size() + 1) / 2;  // how many stand on the left of the chapter's boss
        for (size_t i = 0; i < row.size(); ++i) {
            float side = (static_cast<float>(i) - static_cast<float>(row.size() - 1) / 2) * gap + aside;
            if (isBossShown && behind > 0)  // heroes stand before its belly, below its face
                side = i < left ? -kBossGap - aside - static_cast<float>(left - 1 - i) * gap
                                : kBossGap + aside + static_cast<float>(i - left) * gap;
            Show(*row[i], true);
            row[i]->hpController->Owner().SetActive(false);  // a hit shortly before the end has shown it
            row[i]->CheerAt(middle + Vector3(side, 0, behind));
        }
    };
    for (const auto& hero : heroes) hero->figure->SetLocalScale(Vector3(kPosing));
    lineUp(heroes, kHeroGap, 0, 0);
    if (!heroes.empty())  // only one of them is heard: several calls at once would cover the victory's tune
        CallAfter(kCheersBegin, [hero = heroes[heroes.size() / 2], hasTroops = !troops.empty()] {
            if (hero) hero->Call("_cheers");
            if (hasTroops) AudioManager::PlaySfx("troops_cheer");
        });
    const float behind = heroes.empty() ? 0 : kBehind;
    const float gap = kHeroGap * (1 + behind / (kDistance - kApproach));  // looks as wide as that between the heroes
    const bool isHidden = !heroes.empty() && (isBossShown || heroes.size() % 2 == troops.size() % 2);
    lineUp(troops, gap, behind, isHidden ? gap / 2 : 0);
    if (titan_ && titan_->IsLive()) {
        titan_->figure->SetLocalScale(Vector3(kTitanPosing));
        titan_->hpController->Owner().SetActive(false);
        titan_->CheerAt(middle + Vector3(isChapterOver ? kBesideBoss : kBesideStars, 0, kFarBehind));
    }

    const Vector3 place = middle + Vector3(0, kHeight, -kDistance);
    std::vector<Handle<Renderer>> hidden;  // until the field is left
    ClearView(middle, /*room=*/0, place, hidden);
    if (isBossShown) ShowBeatenBoss(middle + Vector3(0, 0, kBossBehind));
    // The lamp over the fight would turn fair faces white.
    if (const auto& camera = CameraController::Instance())
        for (const auto& lamp : camera->Owner().GetComponentsInChildren<Light>()) lamp->Owner().SetActive(false);
    PlaceLamp(middle + kLampPlace);
    if (isChapterOver) return void(LookFrom(place, kPitchWithoutRewards));
    StartRoutine(ShowFaces(middle + kBeforeFaces, place));
}

Routine OvrenRTSManager::ShowFaces(Vector3 near, Vector3 far) {
    const Tweener approach = LookFrom(near, kFacesPitch);
    co_await RealSeconds(kFacesShow);
    const auto& camera = CameraController::Instance();
    if (!camera) co_return;
    SceneObject& eye = camera->camera->Owner();
    approach.Kill();
    Tweener::Move(&eye, far + Vector3(0, 0, kApproach), kMovesBack).SetEase(Ease::InOutCubic);
    Tweener::Rotate(&eye, Vector3(kPitch, 0, 0), kMovesBack).SetEase(Ease::InOutCubic);
}

void OvrenRTSManager::LiftWinners() {
    const auto& controller = CameraController::Instance();
    if (!controller) return;
    Camera& camera = *controller->camera;
    camera.Owner().SetAngles({kPitchWithBoss, 0, 0});
    camera.fieldOfView *= kWiderWithBoss;
}

void OvrenRTSManager::ShowRuin() {
    const Vector3 base = attackBase->Owner().Position();
    LookFrom({base.x, kRuinHeight, base.z - kRuinDistance}, kRuinPitch);
}

Routine OvrenRTSManager::SlowLastBlow() {
    Clock::SetTimeScale(kLastBlowPace);
    co_await RealSeconds(kLastBlow);
    if (Clock::TimeScale() == kLastBlowPace) Clock::SetTimeScale(1);
}

void OvrenRTSManager::HoldForSkill() {
    if (holdTime >= skillTime) return;  // a skill that goes on hitting holds the battle only once
    if (Clock::GameTime() - holdTime < kBetweenHolds || Clock::TimeScale() != 1 || EndBattle) return;
    holdTime = Clock::GameTime();
    StartRoutine(HoldBreath());
}

Routine OvrenRTSManager::HoldBreath() {
    Clock::SetTimeScale(BattlePace::kHold);
    co_await RealSeconds(kHold);
    if (Clock::TimeScale() == BattlePace::kHold) Clock::SetTimeScale(1);
}

void OvrenRTSManager::ShowTitanLanding() {
    const bool isAiming = !Input::Current().Touches().empty() || BattlePace::IsSlow();
    if (!isVideo && battle && titan_ && !EndBattle && !isAiming && CameraController::Instance())
        StartRoutine(WatchTitanLand());
}

// Moves the camera in front of the titan while he lands. Cards, notices, health bars and the fighters before him are
// hidden. The player can't act during this time, so the fight runs more slowly.
Routine OvrenRTSManager::WatchTitanLand() {
    const TouchHold hold;
    const auto& camera = CameraController::Instance();
    SceneObject& eye = camera->camera->Owner();
    Vector3 from = eye.Position();
    const Vector3 usualPlace = eye.LocalPosition();
    const Quaternion usualView = eye.Rotation();
    camera->PauseUpdateFlag = true;
    battle->ShowControls(false);
    UIManager::HideNotices();
    camera->camera->cullingMask &= ~(1u << Layers::kUI);  // the layer of health bars and numbers
    // The battle's steps stay as long as they are. Otherwise the fight might end differently.
    Clock::SetTimeScale(kTitanPace);
    std::vector<Handle<Renderer>> hidden;
    for (double time = 0; time < kTitanStays + kToTitan && titan_ && !EndBattle; time += Clock::RealDeltaTime()) {
        if (time > kTimeRunsOn && Clock::TimeScale() == kTitanPace) Clock::SetTimeScale(1);
        if (time < kTimeRunsOn) AudioManager::SilenceShots();  // shots would drown the titan's arrival
        const Vector3 titan = titan_->figure->Position();
        if (time > kTitanStays) {
            camera->MoveCameraDirect(titan);
            from = camera->Owner().PointToWorld(usualPlace);
        }
        const double way = std::min(time, kTitanStays + kToTitan - time) / kToTitan;
        const float share = glm::smoothstep(0.f, 1.f, static_cast<float>(way));
        // Fighters disappear and return while the camera turns fastest, because players hardly notice it then.
        share > 0.5f ? ClearView(titan, kRoomOfTitan, titan + kBeforeTitan, hidden) : ShowAgain(hidden);
        eye.SetPosition(titan + kBeforeTitan);
        eye.LookAt(titan + Vector3(0, kTitanChest, 0));
        eye.SetRotation(glm::slerp(usualView, eye.Rotation(), share));
        eye.SetPosition(glm::mix(from, titan + kBeforeTitan, share));
        co_await NextFrame();
    }
    ShowAgain(hidden);
    eye.SetLocalPosition(usualPlace);
    eye.SetRotation(usualView);
    if (Clock::TimeScale() == kTitanPace) Clock::SetTimeScale(1);
    camera->PauseUpdateFlag = false;
    camera->camera->cullingMask |= 1u << Layers::kUI;
    if (battle) battle->ShowControls(true);
}

/*
 * Stages a recruitment's results in the 3D scene, then hands over to the window. Announce is an
 * optional first act that picks a light and a darkened figure for the rarest hero. Refresh
 * replaces it with the row of results and starts the routine ShowResult, which fills the slots
 * through Place. ShowResultUi ends the routine by sending the slots' screen points, over which the
 * window lays its cards, asking GetResultIn what each slot holds.
 */
#include "hero/recruit/DrawCardResultEffect.h"

#include "battle/field/looks/FigureLook.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/Dice.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/Preferences.h"
#include "engine/render/Camera.h"
#include "gds/ModelShowParameter.h"
#include "hero/recruit/GachaModel.h"
#include "hero/recruit/GachaResultItem.h"
#include "hero/roster/DisplayModel.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(DrawCardResultEffect, ResultItems, Plane, Effect, EffectHole, rarityLights, inDoor)

namespace {

constexpr double kFirstCardDelay = 0.18, kCardInterval = 0.2, kAfterCards = 0.1, kScreenDelay = 0.02;
// On narrow screens the camera moves back by this distance, multiplied by the difference between the usual aspect ratio
// and that of the screen.
constexpr float kBackForNarrow = 20;
constexpr int kLowestRarity = 2;          // rarity of the heroes for whom the first of `rarityLights` shines
constexpr Vector3 kForward{0, 0, -5.5f};  // offset of the result from the middle place if there is only one

Handle<Camera> StageCamera() { return Cast<DisplayModel>(UIManager::GetDisplayModel())->GetCamera(); }

// Returns the results in the order of their places. If two of five results are heroes, neither of them stands in the
// middle.
std::vector<Ref<Msg::ItemData>> Arrange(const std::vector<Ref<Msg::ItemData>>& results) {
    std::vector<Ref<Msg::ItemData>> heroes, others;
    for (const auto& result : results) (result->type == GachaResultInfo::kHero ? heroes : others).push_back(result);
    if (results.size() != DrawCardResultEffect::kPlaces || heroes.size() != 2) return results;
    std::vector<Ref<Msg::ItemData>> places(results.size());
    // The first hero gets place 3 or 0 and the second 4 or 1, so they can't collide. The three
    // other results fill the gaps in their own order: with heroes in 3 and 1, they take 0, 2 and
    // 4.
    places[Dice::Roll(0, 9) < 5 ? 3 : 0] = heroes[0];
    places[Dice::Roll(0, 9) < 5 ? 4 : 1] = heroes[1];
    for (auto other = others.begin(); auto& place : places)
        if (!place) place = *other++;
    return places;
}

}  // namespace

bool DrawCardResultEffect::IsRescueOff() {
    return Preferences::GetText(PlayerPreferenceData::keyRescueAnimSwitch) == "off";
}

void DrawCardResultEffect::SetRescueOff(bool isOff) {
    Preferences::SetText(PlayerPreferenceData::keyRescueAnimSwitch, isOff ? "off" : "");
}

void DrawCardResultEffect::OnCreate() {
    // Place adds its offset to these original positions, so the shift for a single result doesn't
    // add up over several recruitments.
    for (const auto& card : ResultItems) pos.push_back(card->Owner().Parent()->LocalPosition());
    OvrenEventManager::RegisterMessage(EventName::Refresh_DrawCardResultEffect, this, &DrawCardResultEffect::Refresh);
    for (const auto& card : Owner().GetComponentsInChildren<Canvas>(true)) card->SetCamera(StageCamera());
    Effect->SetActive(true);
    ClearState();
}

void DrawCardResultEffect::Announce(const std::vector<Ref<Msg::ItemData>>& results) {
    EffectHole->SetActive(true);
    Ref<HeroData> best;
    bool isFamous = false;
    for (const auto& result : results) {
        const GachaResultInfo info(result);
        const auto& hero = info.ResulHeroData;
        // Among heroes of equal rarity, the earliest stays the best.
        if (hero && (!best || hero->GetRarity() > best->GetRarity())) best = hero;
        isFamous |= info.IsFamous();
    }
    if (isFamous) AudioManager::PlaySfx("famous_hero_comes");
    if (!best) return;
    // Counting starts at rarity 2, so a best hero of rarity 4 turns on the third light and turns
    // off the others. A rarity outside the list leaves them all dark.
    for (int rarity = kLowestRarity; const auto& light : rarityLights) light->SetActive(rarity++ == best->GetRarity());
    ShowFigure(*best);
}

void DrawCardResultEffect::ShowFigure(const HeroData& hero) {
    constexpr float kAgainstTheLight = 0.03f;
    const auto settings = ModelShowParameterManager::Instance()->GetDataByID(hero.GetModel());
    const auto model =
        settings ? AssetManager::Instance()->LoadPrefab(settings->GetModel(), AssetManager::Lanceguard_Model_Path)
                 : nullptr;
    // The old figure goes even if the new hero has no model; otherwise the door would still show
    // the previous hero.
    if (figure_) figure_->DestroyNow();
    figure_ = model ? model->Instantiate(inDoor) : nullptr;
    if (figure_) Shade().Set(*figure_, kAgainstTheLight);
}

void DrawCardResultEffect::ClearState() {
    EffectHole->SetActive(false);
    for (const auto& light : rarityLights) light->SetActive(false);
    Plane->SetActive(false);
    HideSlots();
}

void DrawCardResultEffect::HideSlots() {
    for (const auto& card : ResultItems) card->Owner().Parent()->SetActive(false);
}

// An inactive parent marks a slot as unused, because HideSlots doesn't empty the cards. `slot`
// must be a valid index into ResultItems.
Ref<GachaResultInfo> DrawCardResultEffect::GetResultIn(int slot) const {
    const auto& card = ResultItems.at(slot);
    return card->Owner().Parent()->IsActive() ? card->GetGachaResultInfo() : nullptr;
}

void DrawCardResultEffect::Refresh(const Value& answer) {
    if (!answer.Is<Ref<Msg::UpdateItemData>>()) return;
    const auto camera = StageCamera();
    const float usual = UIManager::DesignResolution.x / UIManager::DesignResolution.y;
    const float shape = camera->PixelSize().x / camera->PixelSize().y;
    // A ratio 0.1 below the usual one moves the camera by -0.1 * 20 = -2 along z.
    if (usual > shape)
        camera->Owner().SetLocalPosition(camera->Owner().LocalPosition() +
                                         Vector3(0, 0, (shape - usual) * kBackForNarrow));
    ShowResultBack();
    StartRoutine(ShowResult(answer.As<Ref<Msg::UpdateItemData>>()));
}

void DrawCardResultEffect::ShowResultBack() {
    EffectHole->SetActive(false);
    Plane->SetActive(true);
}

// Holds its own reference to the response, because the routine is still waiting after Refresh has
// returned. Five results take about 0.18 + 5 * 0.2 + 0.1 + 0.02 = 1.3 seconds until the window is
// told.
Routine DrawCardResultEffect::ShowResult(Ref<Msg::UpdateItemData> answer) {
    OvrenEventManager::SendMessage(EventName::SaveDisplayCameraPos, StageCamera()->Owner().LocalPosition());
    co_await Seconds(kFirstCardDelay);
    const auto results = Arrange(answer->items);
    // More than kPlaces results get no slots at all; the window lists them itself.
    Plane->SetActive(results.size() <= kPlaces);
    HideSlots();
    // Has to come before the first Place, which passes this recruitment's heroes to the same
    // model. The window then reads their count to decide whether to introduce anyone.
    Model<HeroModel>()->ClearNewHeroInfo();
    const bool hasHero = std::ranges::count(results, GachaResultInfo::kHero, &Msg::ItemData::type) > 0;
    // Each item only pops. The tune of a reward ends the row, unless heroes have had their fanfares.
    const auto playTune = [hasHero] {
        if (!hasHero) AudioManager::PlaySfx("Karnvelde_ItemReward");
    };
    if (results.size() == 1) {
        Place(kPlaces / 2, results[0], kForward);
        playTune();
        co_return ShowResultUi();  // in the same frame: a new hero is first seen in the window that introduces him
    }
    if (results.size() <= kPlaces) {
        // Centres a short row: three results start at (5 - 3) / 2 = 1 and fill slots 1 to 3. The
        // check above also keeps this unsigned subtraction from wrapping around.
        for (size_t slot = (kPlaces - results.size()) / 2; const auto& result : results) {
            Place(slot++, result, Vector3(0));
            co_await Seconds(kCardInterval);
        }
        playTune();
    }
    co_await Seconds(kAfterCards);
    CallAfter(kScreenDelay, &DrawCardResultEffect::ShowResultUi);
}

void DrawCardResultEffect::Place(size_t slot, const Ref<Msg::ItemData>& result, Vector3 offset) {
    const auto info = MakeRef<GachaResultInfo>(result);
    if (info->ResulHeroData && info->ResulHeroData->gdsHero) Model<HeroModel>()->InitNewHeroInfo(info, false);
    const auto place = ResultItems.at(slot)->Owner().Parent();
    place->SetLocalPosition(pos[slot] + offset);
    place->SetActive(true);
    ResultItems[slot]->InitData(info, /*IsShowEffect=*/true);
}

void DrawCardResultEffect::ShowResultUi() {
    std::vector<Vector3> verPos;
    // Hidden slots are included, so that a point's index equals its slot number, which the window
    // relies on.
    for (const auto& card : ResultItems) verPos.push_back(StageCamera()->WorldToScreen(card->Owner().Position()));
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultUI, Value(verPos));
}

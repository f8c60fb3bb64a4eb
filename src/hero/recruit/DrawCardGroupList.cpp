#include "hero/recruit/DrawCardGroupList.h"

#include "core/AudioManager.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/motion/Tweener.h"
#include "gds/ItemNew.h"
#include "hero/recruit/DrawCardGroupItem.h"
#include "hero/recruit/DrawCardResultItem.h"
#include "hero/roster/HeroData.h"
#include "ui/windows/UIManager.h"

BIND(DrawCardGroupList, GroupItems, DrawCardNode, lightGo, resultGo, beams, ResultItems, OnClickIgnoreEffect,
     SureResult)
TEMPLATES(DrawCardGroupList, "DrawCard")

namespace {

constexpr float kLightTime = 1.6f, kBetweenHeroes = 0.2f, kBetweenCards = 0.14f;
constexpr float kBeamOpacity = 0.09f;  // of each layer of the light

// By quality, from 1.
constexpr Color kLights[] = {{0.91f, 0.94f, 0.97f, 1},
                             {0.49f, 0.88f, 0.65f, 1},
                             {0.44f, 0.78f, 1, 1},
                             {0.71f, 0.55f, 1, 1},
                             {1, 0.78f, 0.36f, 1}};

}  // namespace

void DrawCardGroupList::InitUIData(const Values&) {
    AddEventHandler(EventName::RefreshOtherHeroForGacha, &DrawCardGroupList::CheckOtherHeroShow);
    RegisterHandler();
    SureResult();
}

void DrawCardGroupList::OnResume() {
    BaseUI::OnResume();
    if (DrawCardNode->IsActive()) SureResult();
}

void DrawCardGroupList::Show(View view) {
    DrawCardNode->SetActive(view == View::Pools);
    lightGo->SetActive(view == View::Light);
    resultGo->SetActive(view == View::Results);
}

void DrawCardGroupList::SureResult() {
    Show(View::Pools);
    for (int pool = GachaModel::Common; const auto& group : GroupItems)
        group->Show(static_cast<GachaModel::Pool>(pool++), {this, &DrawCardGroupList::ShowResult});
}

// ---- What has come

void DrawCardGroupList::ShowResult(const GachaModel::Results& results) {
    if (results.empty()) return;
    results_ = results;
    newHeroes_ = GachaModel::GetNewHeroes(results);
    HeroIndex = 0;
    Show(View::Light);
    const int best = std::clamp<int>(results.front()->ResultItemNew->GetQuality(), 1, std::size(kLights));
    for (const auto& beam : beams) {
        beam->SetColor(kLights[best - 1].WithAlpha(kBeamOpacity));
        beam->Owner().SetLocalScale({0.05f, 1, 1});
        Tweener::Scale(&beam->Owner(), Vector3(1), kLightTime).SetEase(Ease::InOutCubic);
    }
    AudioManager::PlaySfx("Karnvelde_UI_00022");
    CallAfter(kLightTime, &DrawCardGroupList::ShowNewHero);
}

void DrawCardGroupList::OnClickIgnoreEffect() {
    if (!IsCallPending(&DrawCardGroupList::ShowNewHero)) return;
    CancelCall(&DrawCardGroupList::ShowNewHero);
    ShowNewHero();
}

void DrawCardGroupList::ShowNewHero() {
    if (HeroIndex >= newHeroes_.size()) return ShowMoreResults();
    const auto& info = newHeroes_[HeroIndex++];
    if (!UIManager::OpenMenuUI(UIName::UI_GetHeroShow, {info->ResulHeroData, info})) ShowMoreResults();
}

void DrawCardGroupList::CheckOtherHeroShow() {
    if (lightGo->IsActive()) CallAfter(kBetweenHeroes, &DrawCardGroupList::ShowNewHero);
}

void DrawCardGroupList::ShowMoreResults() {
    Show(View::Results);
    FillCells(ResultItems, results_);
    for (float wait = 0; const auto& cell : ResultItems) {
        if (cell->Owner().IsActive()) cell->PlayEnter(wait);
        wait += kBetweenCards;
    }
}

#include "hero/roster/HeroRegalia.h"

#include "content/AssetManager.h"
#include "engine/render/MeshRenderer.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(HeroRegalia, heroId)

// Colours of the feathers by the hero's duty: fighter, scout, scholar, guardian.
static constexpr Color kFeathers[] = {
    {1, 0.92f, 0.8f, 1}, {0.72f, 0.95f, 0.66f, 1}, {0.83f, 0.72f, 1, 1}, {0.62f, 0.86f, 1, 1}};

void HeroRegalia::OnStart() {
    const auto heroes = Model<HeroModel>();
    if (step_ || !heroes) return;
    heroes->RegisterDataNotify({this, &HeroRegalia::WearOwn});
    WearOwn();
}

void HeroRegalia::WearOwn() {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    Wear(hero ? hero->qulityLevel : 1);
}

void HeroRegalia::Wear(int step) {
    if (std::exchange(step_, step) == step || !heroId) return;  // the titan has no heroId, and wears nothing
    if (step > 1 && !std::exchange(hasParts_, true)) PutOn();
    parts_.ShowLevel(step);
}

void HeroRegalia::PutOn() {
    const auto regalia = AssetManager::Instance()->LoadPrefab("Regalia", "ArtPrefab/Parts/");
    if (!regalia) return;
    const auto all = regalia->Instantiate();
    const std::vector<SceneObject*> parts(all->Children().begin(), all->Children().end());
    for (SceneObject* part : parts) {
        // Each part is named after the part of the figure that wears it, such as "armLeft/forearm". Not every figure
        // has all of them.
        const std::string& path = part->Name();
        const size_t slash = std::min(path.find('/'), path.size());
        auto limb = Owner().FindInside(path.substr(0, slash));
        if (limb && slash < path.size()) limb = limb->FindInside(path.substr(slash + 1));
        if (!limb) continue;
        part->SetName("regalia");
        part->SetParent(limb);
        part->SetLayer(Owner().Layer(), /*childrenToo=*/true);
        parts_.Find(*part);
    }
    all->DestroyNow();
    const auto row = HeroNewManager::Instance()->GetDataByID(heroId);
    const size_t duty = row ? row->GetGrowthType() - 1 : std::size(kFeathers);
    if (duty >= std::size(kFeathers)) return;
    for (const auto& part : Owner().GetComponentsInChildren<MeshRenderer>(/*inactiveToo=*/true))
        if (part->Owner().Name() == "feathers") part->color = kFeathers[duty];
}

void HeroRegalia::Dress(SceneObject& model, int step) {
    if (const auto regalia = model.GetComponentInChildren<HeroRegalia>()) regalia->Wear(step);
}

#include "hero/roster/HeroRegalia.h"

#include "content/AssetManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(HeroRegalia, heroId)

void HeroRegalia::OnStart() {
    const auto heroes = Model<HeroModel>();
    if (quality_ || !heroes) return;
    heroes->RegisterDataNotify({this, &HeroRegalia::WearOwn});
    WearOwn();
}

void HeroRegalia::WearOwn() {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    Wear(hero ? hero->qulity : 1);
}

void HeroRegalia::Wear(int quality) {
    if (std::exchange(quality_, quality) == quality) return;
    for (const auto& part : std::exchange(parts_, {}))
        if (part) part->DestroyNow();
    if (quality < 2 || !heroId) return;  // the titan has no heroId, and wears nothing
    const auto regalia = AssetManager::Instance()->LoadPrefab(fmt::format("Regalia_{}", quality), "ArtPrefab/Parts/");
    if (!regalia) return;
    const auto all = regalia->Instantiate();
    const std::vector<SceneObject*> parts(all->Children().begin(), all->Children().end());
    for (SceneObject* part : parts) {
        // Each part is named after the part of the figure that wears it. Not every figure has all of them.
        const auto limb = Owner().FindInside(part->Name());
        if (!limb) continue;
        part->SetName("regalia");
        part->SetParent(limb);
        part->SetLayer(Owner().Layer(), /*childrenToo=*/true);
        parts_.emplace_back(part);
    }
    all->DestroyNow();
}

/*
 * Dresses a hero's model according to quality and equipment. OnStart makes the model follow the
 * player's own hero, while Wear and Dress set a state from outside. All of them end in Show, which
 * has PutOn create the parts when they are first needed and then sets the level of each limb.
 */
#include "hero/roster/HeroRegalia.h"

#include "content/AssetManager.h"
#include "engine/render/MeshRenderer.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/HeroValues.h"

BIND(HeroRegalia, heroId, emblem, coat)

// Colours of the halos by the hero's duty: fighter, scout, scholar, guardian.
static constexpr Color kFeathers[] = {
    {1, 0.92f, 0.8f, 1}, {0.72f, 0.95f, 0.66f, 1}, {0.83f, 0.72f, 1, 1}, {0.62f, 0.86f, 1, 1}};

// Returns the index of the piece of equipment that belongs to a part of the body. The pieces are goggles, coat, gloves,
// boots, telescope and charm.
static int SlotOf(std::string_view limb) {
    // Gets the whole path of a part: "armLeft/forearm" gives 2 by its ending. Any name that isn't
    // listed gives 4.
    return limb == "head"              ? 0
           : limb == "body"            ? 1
           : limb.ends_with("forearm") ? 2
           : limb.starts_with("leg")   ? 3
           : limb == "torso"           ? 5
                                       : 4;
}

void HeroRegalia::OnStart() {
    const auto heroes = Model<HeroModel>();
    // A model that was dressed from outside isn't registered, so changes to the player's own hero
    // don't alter it.
    if (step_ || !heroes) return;
    heroes->RegisterDataNotify({this, &HeroRegalia::WearOwn});
    WearOwn();
}

void HeroRegalia::WearOwn() {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    // A hero whom the player doesn't have appears with the first step and no equipment.
    hero ? Wear(*hero) : Show(1, {});
}

void HeroRegalia::Wear(const HeroData& hero) {
    std::bitset<8> equipment;
    for (int slot = 0; slot < HeroValues::kSlots; ++slot) equipment[slot] = hero.GetEquipmentid(slot) > 0;
    Show(hero.qulityLevel, equipment);
}

void HeroRegalia::Dress(SceneObject& model, int step) {
    if (const auto regalia = model.GetComponentInChildren<HeroRegalia>()) regalia->Show(step, {});
}

void HeroRegalia::Show(int step, std::bitset<8> equipment) {
    // Set before any return, so that the titan counts as dressed, too.
    step_ = step;
    if (!heroId) return;  // the titan wears nothing
    // At step 1 without equipment nothing is created. Once the parts exist, a lower step only
    // changes their level.
    if (limbs_.empty() && (step > 1 || equipment.any())) PutOn();
    // At step 3 with gloves, the forearms show level 4 and the other limbs 3. If highest_ is 3,
    // all show 3. A new limit takes effect the next time this runs.
    for (Limb& limb : limbs_) limb.parts.ShowLevel(std::min(step + equipment[limb.slot], highest_));
}

std::array<Handle<SceneObject>, 2> HeroRegalia::Fan() const {
    return {Owner().FindInside("fan"), Owner().FindInside("crest")};
}

bool HeroRegalia::ShowEmblem(SceneObject& place) const {
    const auto sign = heroId ? AssetManager::Instance()->LoadPrefab(emblem, "ArtPrefab/Parts/Emblems/") : nullptr;
    if (sign) sign->Instantiate(Handle(&place));
    return bool(sign);
}

void HeroRegalia::PutOn() {
    const auto regalia = AssetManager::Instance()->LoadPrefab("Regalia", "ArtPrefab/Parts/");
    if (!regalia) return;
    const auto all = regalia->Instantiate();
    const auto row = HeroNewManager::Instance()->GetDataByID(heroId);
    // Duties count from 1, and values out of range are moved to the nearest end. Without a row the
    // hero counts as a fighter.
    const size_t duty = row ? std::clamp<size_t>(row->GetGrowthType(), 1, std::size(kFeathers)) : 1;
    // Removes the parts of the other duties. They must vanish at once, or the search would find
    // the same part again without end.
    for (size_t other = 1; other <= std::size(kFeathers); ++other)
        while (const auto part = other == duty ? nullptr : all->FindInside(fmt::format("duty{}", other)))
            part->DestroyNow();
    while (const auto place = all->FindInside("emblem")) {
        // The new name keeps the search from finding this place again, so the loop can end.
        place->SetName("worn");
        ShowEmblem(*place);
    }
    // Copied, because SetParent below takes parts out of the list of children.
    const std::vector<SceneObject*> parts(all->Children().begin(), all->Children().end());
    for (SceneObject* part : parts) {
        // Each part is named after the part of the figure that wears it, such as "armLeft/forearm". Not every figure
        // has all of them.
        const std::string& path = part->Name();
        const size_t slash = std::min(path.find('/'), path.size());
        // For "armLeft/forearm", looks for the arm first and then for the forearm inside it, which
        // keeps left and right apart.
        auto limb = Owner().FindInside(path.substr(0, slash));
        if (limb && slash < path.size()) limb = limb->FindInside(path.substr(slash + 1));
        // A part without a matching limb stays with `all` and is destroyed with it.
        if (!limb) continue;
        // The slot is worked out before the part is renamed, because `path` may refer to the name
        // itself.
        Limb& dressed = limbs_.emplace_back(Limb{SlotOf(path), {}});
        part->SetName("regalia");
        part->SetParent(limb);
        part->SetLayer(Owner().Layer(), /*childrenToo=*/true);
        dressed.parts.Find(*part);
    }
    all->DestroyNow();
    // Includes inactive parts, so that those which a later step reveals are already coloured.
    for (const auto& part : Owner().GetComponentsInChildren<MeshRenderer>(/*inactiveToo=*/true)) {
        if (part->Owner().Name() == "feathers") part->color = kFeathers[duty - 1];
        if (part->Owner().Name() == "dyed") part->color = coat;
    }
}

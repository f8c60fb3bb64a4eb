/*
 * Polls the player's buffs and applies the look of the first season whose buff is present. Cover
 * and light go to global material settings, which outlive this component, while the air objects
 * and the tint change only with the season.
 */
#include "events/activities/SeasonLook.h"

#include "city/bag/BuffModel.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Material.h"
#include "net/ModelManager.h"

BIND(SeasonLook::Season, buff, cover, tint, light, air)
BIND(SeasonLook, season)

void SeasonLook::OnStart() {
    Refresh();
    CallEvery(1, &SeasonLook::Refresh);
}

void SeasonLook::OnDisable() { Material::SetKeyword("COVERED", false); }

void SeasonLook::Refresh() {
    const auto running =
        std::ranges::find_if(season, [](const Season& each) { return Model<BuffModel>()->IsBuffExist(each.buff); });
    // Without a running season this is a default Season, whose buff of 0 and cover opacity of 0
    // turn the effects off.
    const Season now = running == season.end() ? Season{} : *running;
    // Set each time, because the scene before may end later than this one begins.
    Material::SetKeyword("COVERED", now.cover.a > 0);
    Material::Globals().Set("kvCover", now.cover);
    Material::Globals().Set("kvDusk", now.light);
    // shown_ starts at 0, so if no season runs at the start, air and tint stay as the scene has
    // them.
    if (std::exchange(shown_, now.buff) == now.buff) return;
    for (const Season& other : season) other.air->SetActive(other.buff == now.buff);
    const auto effect = GetComponentInParents<ImageEffect>();
    if (!effect || !effect->profile) return;
    // Tints a copy, so that other users of the same profile keep their colours.
    effect->profile = MakeRef<ImageProfile>(*effect->profile);
    effect->profile->tint = now.tint;
}

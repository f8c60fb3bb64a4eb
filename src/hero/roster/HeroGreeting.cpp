/*
 * Plays the sound named in the hero's model row, at once or after a positive delay; without a row
 * it stays silent.
 */
#include "hero/roster/HeroGreeting.h"

#include "core/AudioManager.h"
#include "gds/ModelShowParameter.h"
#include "hero/roster/HeroData.h"

void PlayGreetingOf(const HeroData& hero, float delay) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(hero.GetModel());
    if (!look) return;
    delay > 0 ? AudioManager::PlaySfx(look->GetHeroActDelay(), delay, /*isLoop=*/false)
              : void(AudioManager::PlaySfx(look->GetHeroActDelay()));
}

#include "hero/roster/HeroGreeting.h"

#include "core/AudioManager.h"
#include "gds/ModelShowParameter.h"
#include "hero/roster/HeroData.h"

void PlayGreetingOf(const HeroData& hero) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(hero.GetModel());
    if (look) AudioManager::PlaySfx(look->GetHeroActDelay());
}

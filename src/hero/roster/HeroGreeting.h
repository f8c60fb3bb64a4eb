#pragma once

class HeroData;

// Lets a hero whom the player chooses or sends answer with the short tune of this hero's voice, after `delay` seconds.
void PlayGreetingOf(const HeroData& hero, float delay = 0);

#pragma once

class HeroData;

// Lets a hero whom the player chooses for a march or a mission answer with the short tune of this hero's voice.
void PlayGreetingOf(const HeroData& hero);

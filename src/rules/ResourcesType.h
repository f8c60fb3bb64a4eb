#pragma once

// The kinds of resources. Lists of costs and stores have this order. The city's mines produce the four from Metal on.
namespace ResourcesType {
enum Id : int32_t {
    Money = -1,  // diamonds, in lists that also contain resources
    Coin = 0,
    Metal = 1,
    Energy = 2,
    Adamantium = 3,  // named velium in the game's texts
    Psychic = 4,     // named aether in the game's texts
    Components = 5,
};
}

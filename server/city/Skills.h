#pragma once
#include "server/host/Handler.h"

namespace server {

// Collects the troops and resources that a player gets by using an active skill. The client shows them in a list.
class SkillGifts {
public:
    enum Kind { Troops = 1, Resource = 4 };
    void Add(Kind kind, int id, int64_t count);
    std::vector<Ref<Msg::ItemData>> list;
};

// Registers the function that runs when the player uses an active skill with this effect id:
//     static const SkillEffect volunteers(4606, [](Player& player, int value, SkillGifts& gifts) { … });
struct SkillEffect {
    using Action = std::function<void(Player& player, int value, SkillGifts& gifts)>;
    SkillEffect(int effect, Action action);
};

}  // namespace server

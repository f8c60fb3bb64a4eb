#pragma once
#include "msg/tech.h"
#include "server/host/Handler.h"

namespace server {

// Collects the troops and resources that a player's active skill gives, so that the client can show them. A handler is
// registered for the number of the skill's effect:
//     static const SkillEffect volunteers(4606, [](Player& player, int value, SkillGifts& gifts) { … });
class SkillGifts {
public:
    enum Kind { Troops = 1, Resource = 4 };
    void Add(Kind kind, int id, int64_t count);
    std::vector<Ref<Msg::ItemData>> list;
};
struct SkillEffect {
    using Action = std::function<void(Player& player, int value, SkillGifts& gifts)>;
    SkillEffect(int effect, Action action);
};

}  // namespace server

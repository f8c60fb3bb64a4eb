#pragma once
#include "msg/tech.h"
#include "server/host/Handler.h"

namespace server {

// What a player's active skill does, by the effect in its table row. `gifts` collects what the client shows as
// received:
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

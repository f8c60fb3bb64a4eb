#pragma once
#include <cstdint>

namespace ChatChannelType {
enum Id : int32_t { ChatTypeStellar = 0, ChatTypeAlliance = 1 };
}

// What a line of the chat carries.
namespace ChatContentType {
enum Id : int32_t {
    ChatNormal = 1,
    ChatSharePosition = 2,
    ChatScout = 3,
    ChatBattleReport = 4,
    ChatAllianceInvitation = 5,
    ChatAssembly = 6,  // a rally
    ChatNotice = 7,    // from the game itself
    BigEmojis = 8,
    CallBackTeam = 9,  // a call for help
    AllianceGift = 10,
    AllianceEventHelp = 11,
    AllianceSupply = 12,
};
}

#pragma once

namespace ChatChannelType {
enum Id : int32_t { ChatTypeStellar = 0, ChatTypeAlliance = 1 };
}

// The kinds of chat lines.
namespace ChatContentType {
enum Id : int32_t {
    ChatNormal = 1,
    ChatSharePosition = 2,
    ChatScout = 3,
    ChatBattleReport = 4,
    ChatAllianceInvitation = 5,
    ChatAssembly = 6,  // a rally
    ChatNotice = 7,    // a message of the game itself
    BigEmojis = 8,
    CallBackTeam = 9,  // a call for troops against an attack
    AllianceGift = 10,
    AllianceEventHelp = 11,
    AllianceSupply = 12,
};
}

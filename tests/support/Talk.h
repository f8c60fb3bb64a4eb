#pragma once
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "tests/support/Playthrough.h"

// Lets a neighbour, always the same one, send these lines to the world chat. Returns the neighbour's uid.
inline int64_t NeighbourSays(Playthrough& game, const std::vector<Msg::ChatContent>& lines) {
    int64_t uid = 0;
    game.Change([&](server::Player& player) {
        server::SettleNeighbours(player.world);
        for (const int64_t other : player.world.Ids<Msg::PlayerInfo>())
            if (uid == 0 && server::IsNeighbour(player.world, other)) uid = other;
        for (const auto& line : lines) server::SayInWorld(player.world, uid, line);
    });
    return uid;
}

// "line 0", "line 1" and so on.
inline std::vector<Msg::ChatContent> NumberedLines(int first, int count) {
    std::vector<Msg::ChatContent> lines;
    for (int i = first; i < first + count; ++i) lines.push_back({.MsgType = 1, .Chars = fmt::format("line {}", i)});
    return lines;
}

// A line that calls for a rally (6) or for help (9) at a city.
inline Msg::ChatContent CallToArms(int kind, int rallyType) {
    return {.MsgType = kind,
            .RallyMsg = MakeRef<Msg::MsgContentAllianceRally>(
                Msg::MsgContentAllianceRally{rallyType, 9, 0, "77", "Ada", "AGA", "Orla", "ASH", 90, 400})};
}

inline Msg::ChatContent InvitationTo(const std::string& alliance) {
    return {.MsgType = 5,
            .AllianceInvite =
                MakeRef<Msg::MsgContentAllianceInvite>(Msg::MsgContentAllianceInvite{alliance, "Ashen Guard", "ASH"})};
}

// Lets the player join an alliance in which nobody says welcome, in the chat or in a letter.
inline void AdmitToAnAlliance(server::Player& player) {
    constexpr int kWelcome = 2;
    server::SettleNeighbours(player.world);
    for (server::Alliance alliance : server::Alliance::All(player.world)) {
        if (alliance.IsFull()) continue;
        alliance.Admit(player.uid);
        // The companion writes only one first letter.
        const int64_t companion = server::CompanionOf(player, alliance.Read().members);
        player.world.Get<server::Correspondents>(companion).uids.push_back(player.uid);
        player.world.StopTimer("CompanionWrites", player.uid, 0);
        return player.world.StopTimer("AllyReacts", player.uid, kWelcome);
    }
}

inline void JoinAnAlliance(Playthrough& game) { game.Change(AdmitToAnAlliance); }

inline void OpenBlackList(Playthrough& game) {
    game.BackToMainScreen();
    for (const char* button : {"portrait", "Settings", "Blocked players"}) game.Tap(button);
}

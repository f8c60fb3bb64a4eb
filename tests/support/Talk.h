#pragma once
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/social/Chat.h"
#include "tests/support/Playthrough.h"

// A neighbour, always the same one, says these things to the world. Returns his uid.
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

inline void AdmitToAnAlliance(server::Player& player) {
    server::SettleNeighbours(player.world);
    for (server::Alliance alliance : server::Alliance::All(player.world))
        if (!alliance.IsFull()) return alliance.Admit(player.uid);
}

inline void JoinAnAlliance(Playthrough& game) { game.Change(AdmitToAnAlliance); }

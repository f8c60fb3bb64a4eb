#pragma once
#include "msg/chat.h"
#include "server/host/Handler.h"

namespace server {

constexpr size_t kLargestCharacter = 8;  // bytes; the client counts an emoji of two signs as one character

// Refuses what a player says too often; `minute` and `times` remember how often he has.
void RequirePace(const Player& player, int64_t& minute, int& times, int mostInAMinute);

// A line for everybody, or for the members of an alliance. The sender 0 is the game itself.
void SayInWorld(World& world, int64_t sender, const Msg::ChatContent& content);
void SayInAlliance(World& world, int64_t alliance, int64_t sender, const Msg::ChatContent& content);

// What the game tells there: a row of NoticeInfo, and what its text names.
Msg::ChatContent NoticeLine(int notice, std::vector<std::string> words);

Ref<Msg::ChatSender> DescribeSender(World& world, int64_t uid);
bool IsReportShownTo(Player& player, const std::string& report);  // in a channel that he reads
bool HasBlocked(World& world, int64_t uid, int64_t other);        // he wants to hear nothing from the other

}  // namespace server

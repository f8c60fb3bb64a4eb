#pragma once

// Functions that show a member of an alliance in a list row. They highlight the player's own name, and members who are
// online.
namespace MemberLook {

std::string NameOf(const Msg::AlliancePlayerInfo& member);
void ShowPresence(const Msg::AlliancePlayerInfo& member, Text& text);
// Returns the number of members in a list of AllianceModel::GetMemberListByType, as "(3)" for its tab.
std::string SizeOfList(int listType);

}  // namespace MemberLook

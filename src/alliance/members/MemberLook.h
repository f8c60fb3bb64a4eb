#pragma once

namespace engine {
class Text;
}
namespace Msg {
struct AlliancePlayerInfo;
}

// Shows a member in a row: highlights the player's own name and members who are online.
namespace MemberLook {

std::string NameOf(const Msg::AlliancePlayerInfo& member);
void ShowPresence(const Msg::AlliancePlayerInfo& member, Text& text);
// Number of members in a list of AllianceModel::GetMemberListByType, as "(3)" for its tab.
std::string SizeOfList(int listType);

}  // namespace MemberLook

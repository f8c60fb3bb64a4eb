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
std::string SizeOfList(int listType);  // number of members in the list, as "(3)" for its tab

}  // namespace MemberLook

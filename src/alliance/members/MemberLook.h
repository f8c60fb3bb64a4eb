#pragma once

namespace engine {
class Text;
}
namespace Msg {
struct AlliancePlayerInfo;
}

// How all rows tell of a member: the player's own name stands out, and so does who plays right now.
namespace MemberLook {

std::string NameOf(const Msg::AlliancePlayerInfo& member);
void ShowPresence(const Msg::AlliancePlayerInfo& member, Text& text);
std::string SizeOfList(int listType);  // "(3)", for the tab of the list

}  // namespace MemberLook

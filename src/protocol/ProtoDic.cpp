/*
 * Finds the type of a pushed message by its route, through a map from type names that is built on
 * the first call and then shared by all lookups.
 */
#include "protocol/ProtoDic.h"

#include "protocol/MessageType.h"

static const Msg::MessageType* FindTypeByRoute(std::string_view route) {
    static const auto types = [] {
        std::unordered_map<std::string_view, const Msg::MessageType*> byName;
        for (const Msg::MessageType* type : Msg::AllTypes()) byName.emplace(type->name, type);
        return byName;
    }();
    if (!route.starts_with("on")) return nullptr;
    // "onKickPlayer" is looked up as "KickPlayer". Upper and lower case must match.
    const auto found = types.find(route.substr(2));
    return found == types.end() ? nullptr : found->second;
}

bool ProtoDic::ContainRoute(std::string_view route) { return FindTypeByRoute(route); }

const Msg::MessageType& ProtoDic::GetProtoTypeByRoute(std::string_view route) {
    if (const Msg::MessageType* type = FindTypeByRoute(route)) return *type;
    throw std::out_of_range(fmt::format("no message is pushed on the route \"{}\"", route));
}

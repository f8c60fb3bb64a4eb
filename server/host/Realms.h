#pragma once
#include <array>
#include <string_view>

#include "rules/ServerStatus.h"

namespace server {

// A game server as players know it. On this machine all of them are one program and one world map.
struct Realm {
    int32_t id;
    std::string_view name;
    int32_t status;  // a ServerStatus
};
inline constexpr std::array kRealms = {
    Realm{1, "Karnhold", ServerStatus::Busy},
    Realm{2, "Veldemark", ServerStatus::Quiet},
    Realm{3, "Ostmere", ServerStatus::New},
    Realm{4, "Fenmark", ServerStatus::Maintenance},
};

constexpr const Realm* FindRealm(int32_t id) {
    for (const Realm& realm : kRealms)
        if (realm.id == id) return &realm;
    return nullptr;
}

}  // namespace server

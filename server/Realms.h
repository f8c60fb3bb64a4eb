#pragma once
#include <array>
#include <string_view>

namespace server {

// A game server as players know it. On this machine all of them are one program and one world map.
struct Realm {
    int32_t id;
    std::string_view name;
    int32_t status;
};
inline constexpr int32_t kOpen = 1, kMaintenance = 5;  // status
inline constexpr std::array kRealms = {
    Realm{1, "Karnhold", kOpen},
    Realm{2, "Veldemark", kOpen},
    Realm{3, "Ostmere", kOpen},
    Realm{4, "Fenmark", kMaintenance},
};

constexpr const Realm* FindRealm(int32_t id) {
    for (const Realm& realm : kRealms)
        if (realm.id == id) return &realm;
    return nullptr;
}

}  // namespace server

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
inline constexpr int32_t kQuiet = 1, kBusy = 2, kNew = 4, kMaintenance = 5;  // status
inline constexpr std::array kRealms = {
    Realm{1, "Karnhold", kBusy},
    Realm{2, "Veldemark", kQuiet},
    Realm{3, "Ostmere", kNew},
    Realm{4, "Fenmark", kMaintenance},
};

constexpr const Realm* FindRealm(int32_t id) {
    for (const Realm& realm : kRealms)
        if (realm.id == id) return &realm;
    return nullptr;
}

}  // namespace server

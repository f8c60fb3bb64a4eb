#pragma once
#include "rules/ServerStatus.h"

namespace server {

// A server in the list from which players choose. On this machine, all servers of the list are one program with one
// world.
struct Realm {
    int32_t id;
    std::string_view name;
    int32_t status;  // how full the server is, or that it is closed: a value of ServerStatus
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

#pragma once

// The part of the server that requests go to: the login's, until that has named the player's area.
class LoginArea {
public:
    static std::string GetRouteName(std::string_view route) {
        return (areaId_ == -1 ? "Login." : "Area.") + std::string(route);
    }
    static void SetLoginResultForAreaId(int id) { areaId_ = id; }

protected:
    static inline int areaId_ = -1;  // -1: not logged in
};

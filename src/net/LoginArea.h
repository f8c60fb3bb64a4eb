#pragma once

// Says to which part of the server requests go: to the login service until the player has logged in, then to the game.
class LoginArea {
public:
    static std::string GetRouteName(std::string_view route) {
        return (areaId_ == -1 ? "Login." : "Area.") + std::string(route);
    }
    static void SetLoginResultForAreaId(int id) { areaId_ = id; }

protected:
    static inline int areaId_ = -1;  // 0 while the player is logged in, otherwise -1
};

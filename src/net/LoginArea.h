#pragma once

// The area of the server to which requests go. Until the login has named the player's area, it is the login service.
class LoginArea {
public:
    static std::string GetRouteName(std::string_view route) {
        return (areaId_ == -1 ? "Login." : "Area.") + std::string(route);
    }
    static void SetLoginResultForAreaId(int id) { areaId_ = id; }

protected:
    static inline int areaId_ = -1;  // -1: not logged in
};

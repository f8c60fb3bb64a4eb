#pragma once
#include "app/LocalizedString.h"
#include "core/Singleton.h"

namespace Msg {
struct Login;
struct QuickGameLoginInfo;
}  // namespace Msg

// What the whole client is doing.
enum class GameMode : int32_t {
    StartLoading = 0,
    SwitchLoading = 1,
    City = 2,
    World = 3,
    OtherWorld = 4,
    PVEBattle = 5,
    VideoBattle = 6,
    OpeningAnimation = 7,
};

// The root of the running game: it stays while scenes come and go.
class App : public Singleton<App> {
public:
    static constexpr int64_t kLongPause = 5;  // seconds in the background after which the server's time is asked for

    static GameMode GetGameMode() { return gameMode_; }
    static void SetGameMode(GameMode mode) { gameMode_ = mode; }

    // Whose account is played, and how the platform vouches for it.
    static inline std::string accountId;
    static inline Ref<Msg::QuickGameLoginInfo> platformLogin;
    static inline std::string ServerId = "-1";               // the game server of this account
    static inline LocalizedString::ServerURL CenterServerUrl;  // tells about accounts and servers
    static Msg::Login GetLoginMsg(const std::string& account, bool isFte);
    static void ReLogin();  // leaves the game and begins again with the login

    static inline float safeOffset = 0;  // pixels that the player keeps free on both sides of the screen

private:
    BOUND(App)
    static inline GameMode gameMode_ = GameMode::StartLoading;
};

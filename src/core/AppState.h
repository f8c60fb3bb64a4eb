#pragma once

class ZNGameState;

// The part of the game that is running.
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

// The part of the App's state that the services below it may use.
class AppState {
public:
    static constexpr int64_t kLongPause = 5;  // seconds in the background after which the server's time is asked for

    static GameMode GetGameMode() { return gameMode_; }
    static void SetGameMode(GameMode mode) { gameMode_ = mode; }

    static inline Handle<ZNGameState> GameState;  // gets the scene's touches; nothing before the App has begun

    static inline bool hasInOpeningAnimScene = false;  // the opening has just ended; its sounds go on into the city
    static inline float safeOffset = 0;                // pixels that the player keeps free on both sides of the screen
    static inline int safeHeight = 0;                  // height of the notch, in pixels

    // Draws the scene at about this resolution, in the shape of the screen. Does nothing if the screen isn't wider than
    // that. Later calls keep the first limit.
    static void setDesignContentScale(int designWidth, int designHeight);

protected:
    static inline int scaleWidth = 0, scaleHeight = 0;  // 0: the screen's own resolution

private:
    static inline GameMode gameMode_ = GameMode::StartLoading;
};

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

// State of the App that the lower modules, such as the user interface and the camera, may read without including App
// itself.
class AppState {
public:
    // In seconds; after a longer time in the background, the game asks for the server's time.
    static constexpr int64_t kLongPause = 5;

    static GameMode GetGameMode() { return gameMode_; }
    static void SetGameMode(GameMode mode) { gameMode_ = mode; }

    static inline Handle<ZNGameState> GameState;  // receives the touches of the scene; null until the App has started

    // Whether the game's opening has just ended and the city is being loaded. The sounds of the opening then go on.
    static inline bool hasInOpeningAnimScene = false;
    // Pixels that stay free at the left and the right edge of the screen; set in the debug menu.
    static inline float safeOffset = 0;
    // Width of the margin that the device keeps free at the left edge, for example for a notch; in pixels.
    static inline int safeHeight = 0;

    // Reduces the resolution of the scene to about this size, in the proportions of the screen. If the screen has no
    // more pixels than that, its own resolution is kept. Once the resolution has been reduced, later calls don't change
    // it and only create the render target anew.
    static void setDesignContentScale(int designWidth, int designHeight);

protected:
    static inline int scaleWidth = 0, scaleHeight = 0;  // resolution of the scene; 0 means that of the screen

private:
    static inline GameMode gameMode_ = GameMode::StartLoading;
};

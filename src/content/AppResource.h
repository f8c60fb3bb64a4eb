#pragma once

// Errors of the game's content, and the message that tells the player of them.
class AppResource {
public:
    enum class ErrorType : int32_t {
        None = 0,
        Storage = 1,
        Write = 2,
        FileNotFound = 3,
        Web = 4,
        TimeOut = 5,
        Abort = 6,
        ZeroByte = 7,
        Hash = 8,
        NoAssetBundle = 9,
        NoObject = 10,
        RePair = 11,
    };
    static bool IsError(ErrorType type) { return type != ErrorType::None; }

    // Stops the downloads and shows the error to the player, who can try again. The error RePair isn't shown: the
    // loading screen then offers to repair the content, and other screens do nothing. Does nothing while
    // LoadingErrorPanel shows a blocking message.
    static void OpenErrorDialog(ErrorType type, const std::string& path);
    // Called instead of repeating the downloads if no data has arrived since the player's last attempt: the requested
    // version of the content may be wrong. The loading screen then starts the game again.
    static inline Delegate<void()> onStuck;
};

#pragma once
#include <string>

#include "engine/Delegate.h"

// Errors of the game's content, and how the player is told of them.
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

    // Tells the player of the error and lets them try again. Some errors lead to a repair of the content. While a
    // message is shown, other errors aren't reported.
    static void OpenErrorDialog(ErrorType type, const std::string& path);
    // Called if the player tries again although nothing has arrived: the requested version of the content may be wrong.
    static inline Delegate<void()> onStuck;
};

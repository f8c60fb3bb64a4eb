#pragma once
#include <string>

#include "engine/Delegate.h"

// What can go wrong with the game's content.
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

    // Tells the player, who can try again; some errors lead to a repair of the content. While one is shown, others are
    // left out.
    static void OpenErrorDialog(ErrorType type, const std::string& path);
    // Trying again has brought nothing: what the content service was asked for may be wrong.
    static inline Delegate<void()> onStuck;
};

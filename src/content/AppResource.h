#pragma once
#include <string>

#include "engine/Delegate.h"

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

    // Stops the downloads and shows the error to the player, who can try again. After the error RePair, the loading
    // screen offers a repair of the content instead; on other screens nothing happens. Does nothing while
    // LoadingErrorPanel shows a blocking message.
    static void OpenErrorDialog(ErrorType type, const std::string& path);
    // Called if the player tries again after an error although no data has arrived: the requested version of the
    // content may be wrong.
    static inline Delegate<void()> onStuck;
};

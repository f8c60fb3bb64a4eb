#pragma once
#include "protocol/Message.h"

// Error code: the player has left an alliance too recently to join one. The client shows the remaining time.
inline constexpr int kJoinsLater = 1563;

// Sets the error code of a response. The field is spelt in several ways. Returns false if the response has no such
// field.
template <Msg::Message T>
bool SetErrorCode(T& answer, int code) {
    if constexpr (requires { answer.errorCode = code; })
        answer.errorCode = code;
    else if constexpr (requires { answer.ErrorCode = code; })
        answer.ErrorCode = code;
    else if constexpr (requires { answer.err = code; })
        answer.err = code;
    else
        return false;
    return true;
}

#pragma once
#include "protocol/Message.h"

inline constexpr int kJoinsLater = 1563;  // so soon after leaving an alliance; the game says when

// Answers say in a field whether the request was refused; not all of them spell its name alike.
// False for an answer that has no such field.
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

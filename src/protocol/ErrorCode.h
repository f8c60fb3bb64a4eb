#pragma once
#include "protocol/Message.h"

// Answers say in a field whether the request was refused; in some it is spelled with a capital letter.
// False for an answer that has no such field.
template <Msg::Message T>
bool SetErrorCode(T& answer, int code) {
    if constexpr (requires { answer.errorCode = code; })
        answer.errorCode = code;
    else if constexpr (requires { answer.ErrorCode = code; })
        answer.ErrorCode = code;
    else
        return false;
    return true;
}

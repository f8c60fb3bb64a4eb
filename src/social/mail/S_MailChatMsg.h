#pragma once
#include <string>

// A line of a private conversation, as it is kept on the device.
struct S_MailChatMsg {
    int32_t AutoId = 0;  // given by the database
    std::string Content;
    std::string MailId;  // the thread's id
    int64_t NanoSeconds = 0;
    int64_t PlayerUId = 0;  // the player to whom this copy belongs
    int64_t SpeakUid = 0;   // the author of the line

    BOUND_RECORD(S_MailChatMsg)
};

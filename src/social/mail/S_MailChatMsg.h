#pragma once
#include <string>

// A line of a private conversation, as it is kept on the device.
struct S_MailChatMsg {
    int32_t AutoId = 0;  // given by the database
    std::string Content;
    std::string MailId;  // of the conversation
    int64_t NanoSeconds = 0;
    int64_t PlayerUId = 0;  // on whose device it is kept
    int64_t SpeakUid = 0;   // who wrote it

    BOUND_RECORD(S_MailChatMsg)
};

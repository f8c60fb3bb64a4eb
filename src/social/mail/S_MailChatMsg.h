#pragma once

// A line of a private conversation, as it is kept on the device.
struct S_MailChatMsg {
    int32_t AutoId = 0;  // number of the row, which the database gives when the line is stored
    std::string Content;
    std::string MailId;  // id of the conversation to which the line belongs
    int64_t NanoSeconds = 0;
    int64_t PlayerUId = 0;  // the player to whom this copy belongs
    int64_t SpeakUid = 0;   // the author of the line

    BOUND_RECORD(S_MailChatMsg)
};

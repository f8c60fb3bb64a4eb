#pragma once

// A mail as it is stored on the device. The fields are columns of a database table, so they must keep their names.
struct S_MailItemInfo {
    // Parameters of the mail's content, summary and title. Each list is joined with "_".
    std::string _ContentArgs, _ContentBriefArgs, _TitleStrArgs;
    int32_t AttachmentState = 0;
    int32_t AutoId = 0;  // number of the row, which the database gives when the mail is stored
    int32_t ContentBriefStrId = 0, ContentStrId = 0;
    std::string ContentTargetId;
    std::string ItemCount, ItemKeys;  // numbers and ids of the attached items, joined with "_"
    std::string MailId;
    int32_t MailSubType = 0, MailType = 0;
    int64_t NanoSeconds = 0;
    // Identifies the player to whom this copy belongs: the key that PlayerPreferenceData::GetPrivateKey returns for
    // "MailData".
    std::string PlayerUId;
    bool ReadState = false;
    int32_t SendHead = 0;
    std::string SendName;
    int64_t SendUid = 0;
    int32_t TitleStrId = 0;

    // Returns the row for a mail, without the mail's lines and the sender's alliance.
    static S_MailItemInfo Of(const Msg::Mail& mail);
    Ref<Msg::Mail> ToMail() const;

    // SetListToString joins texts into one, and Split separates them again. Empty texts and texts that contain "_" are
    // preserved.
    static std::string SetListToString(const std::vector<std::string>& texts);
    static std::vector<std::string> Split(const std::string& joined);

    BOUND_RECORD(S_MailItemInfo)
};

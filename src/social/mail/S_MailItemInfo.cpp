/*
 * Converts a mail into a database row and back. Of flattens the mail's lists into single texts,
 * and ToMail splits them again, so Split must undo exactly what SetListToString does. The attached
 * items become two lists, ids and counts, which belong together only by position.
 */
#include "social/mail/S_MailItemInfo.h"

#include "core/PlayerPreferenceData.h"
#include "social/mail/MailArgs.h"

BIND(S_MailItemInfo, _ContentArgs, _ContentBriefArgs, _TitleStrArgs, AttachmentState, AutoId, ContentBriefStrId,
     ContentStrId, ContentTargetId, ItemCount, ItemKeys, MailId, MailSubType, MailType, NanoSeconds, PlayerUId,
     ReadState, SendHead, SendName, SendUid, TitleStrId)

namespace {
// kJoint separates the texts of a list. If kMark stands before a character, that character belongs to a text. kMark
// alone stands for a list with one empty text.
constexpr char kJoint = '_', kMark = '\x1B';
}  // namespace

// Marks each separator or mark inside a text, so that Split can tell it from a real separator. For
// example, {"a_b", ""} becomes a, kMark, _b_, and Split returns the same two texts. Stored rows
// depend on both characters, so changing either one would break their lists.
std::string S_MailItemInfo::SetListToString(const std::vector<std::string>& texts) {
    std::string joined;
    for (const std::string& text : texts) {
        // Compares addresses, not contents: a later text that equals the first one still needs its
        // separator.
        if (&text != &texts.front()) joined += kJoint;
        for (const char character : text) {
            if (character == kJoint || character == kMark) joined += kMark;
            joined += character;
        }
    }
    // Without the mark, a list with one empty text would look like an empty list, and Split would
    // return no texts.
    if (joined.empty() && !texts.empty()) joined += kMark;
    return joined;
}

std::vector<std::string> S_MailItemInfo::Split(const std::string& joined) {
    std::vector<std::string> texts(joined.empty() ? 0 : 1);
    // A mark is skipped and the character after it is taken literally. A mark at the very end adds
    // nothing, which leaves the single empty text.
    for (size_t at = 0; at < joined.size(); ++at) {
        if (joined[at] == kJoint)
            texts.emplace_back();
        else if (joined[at] != kMark || ++at < joined.size())
            texts.back() += joined[at];
    }
    return texts;
}

// AutoId stays 0 here. MailModel copies it from the earlier row before it updates that row.
S_MailItemInfo S_MailItemInfo::Of(const Msg::Mail& mail) {
    std::vector<std::string> keys, counts;
    for (const auto& [key, count] : mail.Items) {
        keys.push_back(key);
        counts.push_back(std::to_string(count));
    }
    return {._ContentArgs = SetListToString(mail.ContentArgs),
            ._ContentBriefArgs = SetListToString(mail.ContentBriefArgs),
            ._TitleStrArgs = SetListToString(mail.TitleStrArgs),
            .AttachmentState = mail.AttachmentState,
            .ContentBriefStrId = mail.ContentBriefStrId,
            .ContentStrId = mail.ContentStrId,
            .ContentTargetId = mail.ContentTargetId,
            .ItemCount = SetListToString(counts),
            .ItemKeys = SetListToString(keys),
            .MailId = mail.Id,
            .MailSubType = mail.MailSubType,
            .MailType = mail.MailType,
            .NanoSeconds = mail.NanoSeconds,
            .PlayerUId = PlayerPreferenceData::GetPrivateKey("MailData"),
            .ReadState = mail.ReadState,
            .SendHead = mail.SendHead,
            .SendName = mail.SendName,
            .SendUid = mail.SendUid,
            .TitleStrId = mail.TitleStrId};
}

Ref<Msg::Mail> S_MailItemInfo::ToMail() const {
    const auto mail = MakeRef(Msg::Mail{.Id = MailId,
                                        .MailType = MailType,
                                        .MailSubType = MailSubType,
                                        .SendUid = SendUid,
                                        .SendName = SendName,
                                        .SendHead = SendHead,
                                        .ReadState = ReadState,
                                        .TitleStrId = TitleStrId,
                                        .TitleStrArgs = Split(_TitleStrArgs),
                                        .ContentBriefStrId = ContentBriefStrId,
                                        .ContentBriefArgs = Split(_ContentBriefArgs),
                                        .ContentStrId = ContentStrId,
                                        .ContentArgs = Split(_ContentArgs),
                                        .ContentTargetId = ContentTargetId,
                                        .AttachmentState = AttachmentState,
                                        .NanoSeconds = NanoSeconds});
    // An item is restored only if its count is above 0, and the first of two equal ids wins. Ids
    // "a_b" with counts "2_0" give just two of a.
    const auto keys = Split(ItemKeys), counts = Split(ItemCount);
    for (size_t index = 0; index < keys.size(); ++index)
        if (const int count = MailArgs(counts).Id(index); count > 0 && !mail->Items.Contains(keys[index]))
            mail->Items.Set(keys[index], count);
    return mail;
}

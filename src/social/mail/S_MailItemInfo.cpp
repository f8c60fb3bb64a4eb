#include "social/mail/S_MailItemInfo.h"

BIND(S_MailItemInfo, _ContentArgs, _ContentBriefArgs, _TitleStrArgs, AttachmentState, AutoId, ContentBriefStrId,
     ContentStrId, ContentTargetId, ItemCount, ItemKeys, MailId, MailSubType, MailType, NanoSeconds, PlayerUId,
     ReadState, SendHead, SendName, SendUid, TitleStrId)

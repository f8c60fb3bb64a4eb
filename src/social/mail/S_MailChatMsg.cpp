/*
 * Binds the fields of a stored conversation line by name.
 */
#include "social/mail/S_MailChatMsg.h"

BIND(S_MailChatMsg, AutoId, Content, MailId, NanoSeconds, PlayerUId, SpeakUid)

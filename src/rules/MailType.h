#pragma once
#include <cstdint>

// Also the tabs of the mail window.
enum MailType : int32_t {
    MailTypeAll = -1,
    MailTypePrivate = 0,
    MailTypeAlliance = 1,
    MailTypeSystem = 2,
    MailTypeBattle = 3,
    MailTypeCollection = 4,
    MailTypeMonster = 5,
    MaxNum = 6,
};

enum MailAttachmentState : int32_t {
    MailAttachmentStateNull = 0,
    MailAttachmentStateNotGot = 1,
    MailAttachmentStateGot = 2,
    MailAttachmentStateSent = 3,  // it went into the bag by itself
};

// To whom a player writes.
namespace Addressee {
enum Id : int32_t { OnePlayer = 0, AllMembers = 1 };
}

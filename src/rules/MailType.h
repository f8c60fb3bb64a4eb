#pragma once

// The types of mails, and the tabs of the mail window.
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

// The subtypes of mails. The number is also the kind of a report, and the id of its texts in the table Wildcard.
enum class MailSubType : int32_t {
    MailSubtypePrivateCommon = 0,
    MailSubtypePrivateAlliance = 1,  // written by a player to all members of the alliance
    MailSubtypeBattleAttackSuccess = 101,
    MailSubtypeBattleAttackFail = 102,
    MailSubtypeBattleDefenceWin = 103,
    MailSubtypeBattleDefenceFail = 104,
    MailSubtypeBattleScoutWin = 105,
    MailSubtypeBattleScoutFail = 106,
    MailSubtypeBattleScouted = 107,
    MailSubtypeMassedAttackVictory = 108,
    MailSubtypeAssemblingAttackFailed = 109,
    MassedDefenceVictory = 110,
    MassedDefenceFailed = 111,
    MassedAttackVictory = 112,
    MassedAttackFailed = 113,
    AttackNoEnoughCambate = 114,  // the attackers were too weak to fight at all, so the mail has no report of a fight
    MailSubtypeMonstorSuccess = 201,
    MailSubtypeMonstorFail = 202,
    MailSubtypeMonstorFirstWin = 203,
    KillBoss = 204,
    ChallengeBoss = 205,
    KillingAssemblyBoss = 206,
    ChallengeAssemblyBoss = 207,
    MailSubtypeAllianceInvite = 301,
    MailSubtypeAllianceTick = 302,  // the player was removed from the alliance
    MailSubtypeAllianceJob = 303,
    MailSubtypeAllianceDismiss = 304,
    MailSubtypeAllianceContributeRank = 305,
    MailSubtypeAllianceTax = 306,
    MailSubtypeSystemClient = 401,  // its text is in the tables
    MailSubtypeSystemServer = 402,  // the server sends its text; MailSubtypeKarma works alike
    MailSubtypeKarma = 420,
};

enum MailAttachmentState : int32_t {
    MailAttachmentStateNull = 0,
    MailAttachmentStateNotGot = 1,
    MailAttachmentStateGot = 2,
    MailAttachmentStateSent = 3,  // the mail's items were put into the bag without a tap of the player
};

// The addressees of a player's mail.
namespace Addressee {
enum Id : int32_t { OnePlayer = 0, AllMembers = 1 };
}

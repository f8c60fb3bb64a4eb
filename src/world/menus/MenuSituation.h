#pragma once

// How the player stands to what he has tapped; it decides which buttons the menu offers.
struct MenuSituation {
    enum Relation { kNone = 0, kWild = 1, kOther = 2, kOwn = 4, kAlly = 8 };

    int relation = kNone;  // one or more of them
    bool isInAlliance = false;
    bool isOtherServer = false, isEditing = false;
    int position = 0;       // in his alliance
    bool hasMarch = false;  // one of his goes there
    bool isOpen = false;    // a castle that is fought for
};

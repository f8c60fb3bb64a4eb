#pragma once

// The player's relation to the tapped target. It decides which buttons the menu offers.
struct MenuSituation {
    enum Relation { kNone = 0, kWild = 1, kOther = 2, kOwn = 4, kAlly = 8 };

    int relation = kNone;  // one or more flags of Relation
    bool isInAlliance = false;
    bool isOtherServer = false, isEditing = false;
    int position = 0;       // the player's rank in the alliance
    bool hasMarch = false;  // a march of the player goes to the target or is there
    bool isOpen = false;    // the target is a castle that can be fought for now
};

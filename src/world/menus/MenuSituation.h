#pragma once

// The player's relation to the tapped target. It decides which buttons the menu offers.
struct MenuSituation {
    enum Relation { kNone = 0, kWild = 1, kOther = 2, kOwn = 4, kAlly = 8 };

    int relation = kNone;  // one value of Relation
    bool isInAlliance = false;
    bool isOtherServer = false, isEditing = false;
    int position = 0;  // the player's rank in the alliance; 0 at a node that belongs to no alliance
    // Whether one of the player's marches goes to the target or is there; for a march: whether it is the player's own
    // and on its way to its target.
    bool hasMarch = false;
    bool isOpen = false;  // whether the target is a castle that can be fought for now
};

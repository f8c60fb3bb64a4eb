#pragma once

// The player's relation to the tapped target. It decides which buttons the menu offers.
struct MenuSituation {
    enum Relation { kNone = 0, kWild = 1, kOther = 2, kOwn = 4, kAlly = 8 };

    // A value of Relation. For the line of a march, several values are combined, because its buttons don't depend on
    // the owner.
    int relation = kNone;
    bool isInAlliance = false;
    bool isOtherServer = false, isEditing = false;
    // The player's rank in their own alliance; 0 at a node that belongs to no alliance, but not at an empty tile.
    int position = 0;
    // Whether one of the player's marches goes to the target or is there. If the target itself is a march: whether it
    // is the player's own and on its way to its target.
    bool hasMarch = false;
    bool isOpen = false;  // whether the target is a castle or a state's capital that can be fought for now
};

#pragma once

// The kinds of rewards. Tables and messages contain the plain number, and beside it an id within that kind.
enum DropType : int32_t {
    ObjectTypeSoldier = 1,
    ObjectTypeHero = 2,
    ObjectTypeMoney = 3,
    ObjectTypeResource = 4,
    ObjectTypeItem = 5,
    ObjectTypeWounded = 6,
};

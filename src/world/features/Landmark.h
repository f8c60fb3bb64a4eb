#pragma once

// Name and picture of a castle or of an alliance's building. Both are empty if the tables don't contain it.
struct Landmark {
    // Returns the landmark at a node; nothing if the node is neither a castle nor an alliance's building. `cid` is the
    // id of the castle or building in its table.
    static std::optional<Landmark> Of(int nodeType, int cid);

    std::string name;
    Ref<Sprite> icon;
};

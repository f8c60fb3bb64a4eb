#pragma once

// The types of things that a developer can request from the server for the player.
enum class DebugObjectType : int32_t {
    OBJECT_TYPE_SOLDIER = 1,
    OBJECT_TYPE_HERO = 2,
    OBJECT_TYPE_MONEY = 3,
    OBJECT_TYPE_RESOURCE = 4,
    OBJECT_TYPE_ITEM = 5,
    OBJECT_TYPE_WOUNDED = 6,
    OBJECT_TYPE_EXP = 7,
};

// The developers' command line. "/5001010 100 5" requests an item by its id, the number of pieces and its
// DebugObjectType. The commands are notice, scancd, joinAlliance, creatAlliance, add_wounded, addHeroItems and mail.
class GMTools {
public:
    static void UseTools(const std::string& text);

    static void GrantIntoBag(const Msg::TestAddObjects& grant, bool isBlock = true);
    static std::optional<int> ReadNumber(std::string_view text);

private:
    static void JoinAlliance(int id);
    static void CreateAlliance(const std::string& name);
    static void AddHeroItems(int heroId);
};

#pragma once

class BaseItemData;
class MarchTroopItem;

// The list of the player's marches on the world map. A march keeps its row until it is home, or until the server sends
// the whole list again.
class MarchTroopUI : public Component {
public:
    void OnCreate() override;

private:
    BOUND(MarchTroopUI)
    void InitMarchTroop();
    void MarchTroopUpdate(const Value& marchId);
    void RedressTime();
    void OnClickItem(Handle<BaseItemData> row);

    std::vector<Handle<MarchTroopItem>> marchTroop;
};

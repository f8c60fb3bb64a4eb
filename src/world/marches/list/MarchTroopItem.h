#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace Ovren::GDS {
class MarchingState;
}

// One of the player's marches in the list on the world map: its state, its remaining time, and a button that recalls
// it, speeds it up or shows its group.
class MarchTroopItem : public BaseItemDataCanSelect {
public:
    void ChangeData(const Ref<Msg::MarchRecord>& record);
    void ChangeData(int index, const Value& item) override;  // updates the shown state; `item` isn't read
    void Redress();                                          // updates the remaining time and its bar
    void GetMarchTroopGrid(int& x, int& y) const;            // outputs the tile that the march has reached
    // Moves the camera to the march and opens its menu, then calls `then`.
    void Follow(Delegate<void()> then = {}) const;

    // Recalls the march. Troops that stand still return for free; turning them round on their way costs an item.
    static void Recall(const Msg::MarchRecord& march);

    void OnDefault();
    void OnTroopItemSelect();

    Ref<Msg::MarchRecord> SelfMarchRecord;  // the march that the row shows; nothing while the row is hidden

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    BOUND(MarchTroopItem)
    static constexpr int kNoState = -1;
    Ref<Ovren::GDS::MarchingState> StateRow() const;
    void UpdateMarchItemState();
    void ShowIcon(const Ovren::GDS::MarchingState& state);
    void InitTitanImage();
    double Covered() const;

    Handle<Image> iconImage, operaImage, timerImage;
    Handle<Image> titanImage;  // portrait of the march's titan, if it has one; may be missing in the template
    Handle<Text> desText, timerText;

    int preState = kNoState;              // the march state that the row shows
    float maxTime = 0, totalMaxTime = 0;  // duration of the march in seconds: with speed-ups, and without
};

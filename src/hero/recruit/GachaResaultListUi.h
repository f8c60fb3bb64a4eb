#pragma once
#include "hero/recruit/GachaModel.h"

class BaseItemData;
class LoopScrollRect;
class UIMaskManager;

// The list of a recruitment's results, the best first. It is used for more than five results.
class GachaResaultListUi : public Component {
public:
    void InitUiData(const Msg::UpdateItemData& answer);
    void ClearLoop();    // empties and hides the list
    void ShowNewHero();  // shows the results up to the next introduced hero

private:
    BOUND(GachaResaultListUi)
    void OnClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> scrollItemCard;
    Handle<UIMaskManager> maskManager;
    GachaModel::Results datas;
    size_t curIndex = 0;
};

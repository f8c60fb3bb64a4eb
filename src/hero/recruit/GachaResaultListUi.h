#pragma once
#include "hero/recruit/GachaModel.h"

class BaseItemData;
class LoopScrollRect;
class UIMaskManager;
namespace Msg {
struct UpdateItemData;
}

// The results of a large call, the best first.
class GachaResaultListUi : public Component {
public:
    void InitUiData(const Msg::UpdateItemData& answer);
    void ClearLoop();    // also hides the list
    void ShowNewHero();  // shows the results up to the next introduced hero

private:
    BOUND(GachaResaultListUi)
    void OnClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> scrollItemCard;
    Handle<UIMaskManager> maskManager;
    GachaModel::Results datas;
    size_t curIndex = 0;
};

#pragma once
#include "hero/recruit/GachaModel.h"

class BaseItemData;
class LoopScrollRect;
class UIMaskManager;
namespace Msg {
struct UpdateItemData;
}

// All that a large call has brought, the best first.
class GachaResaultListUi : public Component {
public:
    void InitUiData(const Msg::UpdateItemData& answer);
    void ClearLoop();    // and it is out of sight
    void ShowNewHero();  // the results up to the next hero who has stepped forward

private:
    BOUND(GachaResaultListUi)
    void OnClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> scrollItemCard;
    Handle<UIMaskManager> maskManager;
    GachaModel::Results datas;
    size_t curIndex = 0;
};

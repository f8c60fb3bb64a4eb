#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// The players from whom this one wants to hear nothing. He can change his mind.
class BlackListUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickItem(Handle<BaseItemData> cell);  // unblocks him

private:
    BOUND(BlackListUi)
    void Refresh(const Ref<Msg::ChatBlackList>& list);

    Handle<LoopScrollRect> Loop;
    Handle<SceneObject> nobody;
};

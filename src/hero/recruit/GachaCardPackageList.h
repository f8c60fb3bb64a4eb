#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class RedPointToggle;

// All that calls can bring, pool by pool.
class GachaCardPackageList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [pool]

private:
    BOUND(GachaCardPackageList)
    void RefreshData(bool isOn, int pool);

    std::vector<Handle<RedPointToggle>> ListToggles;
    Handle<LoopScrollRect> scrollItemCard;
};

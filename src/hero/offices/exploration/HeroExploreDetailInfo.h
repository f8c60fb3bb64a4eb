#pragma once
#include "core/OvrenUtils.h"
#include "gds/ExpeditionMission.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class EventTriggerListener;
class GameChapter;
class LoopScrollRect;
namespace Ovren::GDS {
class BuffState;
}

// The window with the rewards of an exploration site, beside the site on the campaign map. Parameters: [Vector3:
// position of the site on the screen, id of the site's mission, UIMaskManager::OvrenUiClickEvent that finds the map's
// missions].
class HeroExploreDetailInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void RefreshDetailUi(const Handle<GameChapter>& node);  // shows another site's rewards, beside that site
    // Handles a tap that has hit no button. On an item it opens the item's tip; on a mission of the map it acts like a
    // usual tap there; elsewhere it closes the window.
    void OnClick();
    void OpenHeroExplore();

private:
    BOUND(HeroExploreDetailInfo)
    void Refresh();
    void Place();
    void InitCommonDatas(const Ovren::GDS::ExpeditionMission& mission, const Ovren::GDS::BuffState& buff);
    void InitItemDatas(const Ovren::GDS::ExpeditionMission& mission);
    void PlayAnimation();

    Handle<Text> BattleName, Desc;
    Handle<SceneObject> anchor;  // placed on the site; parent of all visible parts of the window
    Handle<SceneObject> arrowImg, bgGo, infoTransform, ItemScrollRect;
    Handle<UIMaskManager> maskManager;
    Handle<EventTriggerListener> triggerListener;
    Handle<Button> challengeBtn;
    Vector3 position{0};
    int expeditionId = 0;
    UIMaskManager::OvrenUiClickEvent clickEvent;
    OvrenUtils::Cells dropItems;
};

// A list cell that shows the effect of an exploration site, with a mark if the player has it. Its value is the site's
// Ref<Ovren::GDS::ExpeditionMission>.
class ExploreBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(ExploreBuffCell)
    Handle<Text> BattleName, RewardTips;
    Handle<SceneObject> Nowlevel, HadGotten;
};

// The window that lists the effects of all exploration sites.
class HeroExploreBuffInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HeroExploreBuffInfo)
    Handle<LoopScrollRect> LoopScroll;
};

#pragma once
#include "core/OvrenUtils.h"
#include "engine/input/TouchHold.h"
#include "ui/windows/BaseUI.h"

class DrawCardGroupItem;
class DrawCardMaskUi;
class GachaResaultListUi;
class GachaResultItem;

// The window in which the player recruits heroes. It shows the pools, then a scene with the results. New heroes are
// introduced one by one. At the end, all results are listed.
class DrawCardGroupList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    Handle<BaseItemData> GetCellObject(const Value& pool) override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    void OnClickIgnoreEffect();  // skips the landing of the capsule
    void SureResult();           // closes the results and shows the pools again
    void SetRescueOpenToggle();
    void OpenShop();
    void ShowPanels();  // shows the panels of both pools again, for the tutorial

private:
    BOUND(DrawCardGroupList)
    enum class CallPhase {
        None,      // the player chooses a pool
        Sent,      // the request has been sent, and its response hasn't arrived
        Answered,  // the response has arrived, and the capsule is landing
        OnStage,   // the capsule has opened, and the results take their places
        Greeting,  // new heroes are introduced one by one
        Over,      // all results are shown
    };
    void Enter(CallPhase phase);
    bool IsCalling() const;  // whether a recruitment is running, from the search in the sky until all results are shown

    void ShowPools();
    void RefreshPools();
    void Fill(DrawCardGroupItem& panel, int pool);
    void SetAgainMoreButton();
    void ShowDrawCardTips();
    void CheckRescueSwitch();
    void CheckActivity();
    void CheckNewSKinId();
    void SetTopBar(bool isShow);
    void DropStage();

    void ShowStart(int resultCount);
    void ShowResult(const Ref<Msg::UpdateItemData>& answer, int pool);
    void ShowInfo();
    void ShowPlacedResults(const Value& screenPoints);
    void ShowItemCards(const std::vector<Vector3>& screenPoints);
    void ClickInfo(Handle<UIRect> area);
    Vector3 TransformUIPosition(Vector3 screenPoint) const;
    void ShowPowerUp();
    bool HasMany() const;

    void ShowNewHeroAfter(double seconds);
    void ShowNewHero();
    void CheckOtherHeroShow();
    void EndGreeting();
    void ShowMoreResults();
    void HoldTouches(double seconds);
    void ResetRaycasts();
    void SetCamerPos(const Value& position);
    void RefreshModelPos();

    std::vector<Handle<DrawCardGroupItem>> GroupItems;  // the panels of the pools
    Handle<DrawCardGroupItem> againPanel;
    Handle<SceneObject> DrawCardNode, resultGo, skipGo;
    Handle<SceneObject> TopObjs;
    Handle<Button> ShopButton;
    Handle<SceneObject> headline;  // over the results; a lone hero needs none
    Handle<Text> LastTimesForHero;
    // Hints beside the two pools. A random one of each list is visible.
    std::vector<Handle<SceneObject>> LeftTipObjs, RightTipObjst;
    Handle<Toggle> rescueToggle;
    std::vector<Handle<GachaResultItem>> ResultItems;  // placed over the results in the scene
    Handle<DrawCardMaskUi> uiMaskManager;              // the mask behind ResultItems, which reports taps on them
    Handle<GachaResaultListUi> MoreResults;

    Handle<SceneObject> GridActivity;
    OvrenUtils::Cells Cells;
    std::vector<int> SkinIds;  // item ids of the titan's skins that a recruitment can currently bring

    CallPhase call_ = CallPhase::None;
    double callSince_ = 0;              // game time at which the phase in call_ began
    Ref<Msg::UpdateItemData> Itemdata;  // the server's response with the results; nothing until it has arrived
    int curCardIndex = 0;               // the pool of the last recruitment
    int HeroIndex = 0;                  // index of the next hero to introduce
    int64_t powerNeedShow = 0;          // the player's power before the recruitment
    Vector3 pos{0};                     // position of the camera in the scene with the results
    // Holds touches back for a moment: until the next hero appears, or while the results are new.
    std::optional<TouchHold> hold_;
};

#pragma once
#include "core/OvrenUtils.h"
#include "core/TouchHold.h"
#include "ui/windows/BaseUI.h"

class DrawCardGroupItem;
class DrawCardMaskUi;
class GachaResaultListUi;
class GachaResultItem;
class SoundPlayLogic;
namespace Msg {
struct UpdateItemData;
}
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Where heroes are called. It shows the pools, makes way for the stage while a call is answered, lets new heroes step
// forward one by one, and then lays out all that has come.
class DrawCardGroupList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    Handle<BaseItemData> GetCellObject(const Value& pool) override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    void OnClickIgnoreEffect();  // does not wait for the gate
    void SureResult();           // back to the pools
    void SetRescueOpenToggle();
    void OpenShop();
    void ShowPanels();       // of both pools, with their tips
    bool IsCalling() const;  // from the search in the sky until all that has come lies there

private:
    BOUND(DrawCardGroupList)
    enum class CallPhase {
        None,      // he chooses a pool
        Sent,      // the answer is awaited
        Answered,  // it waits for the gate
        OnStage,   // the gate is open, and all that has come takes its place
        Greeting,  // new heroes step forward, one by one
        Over,      // everything lies there
    };
    void Enter(CallPhase phase);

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
    void ResetRaycasts();
    void SetCamerPos(const Value& position);
    void RefreshModelPos();

    std::vector<Handle<DrawCardGroupItem>> GroupItems;  // the pools
    Handle<DrawCardGroupItem> againPanel;
    Handle<SceneObject> DrawCardNode, resultGo, skipGo;
    Handle<SceneObject> TopObjs;
    Handle<Button> ShopButton;
    Handle<Text> LastTimesForHero;
    std::vector<Handle<SceneObject>> LeftTipObjs, RightTipObjst;  // one of each is shown
    Handle<Toggle> rescueToggle;
    std::vector<Handle<GachaResultItem>> ResultItems;  // over the places of the stage
    Handle<DrawCardMaskUi> uiMaskManager;              // behind them
    Handle<GachaResaultListUi> MoreResults;

    Handle<SceneObject> GridActivity;
    OvrenUtils::Cells Cells;
    std::vector<int> SkinIds;  // items: the titan's skins that calls can bring at the moment

    CallPhase call_ = CallPhase::None;
    double callSince_ = 0;              // when that began, in game time
    Ref<Msg::UpdateItemData> Itemdata;  // nothing until the answer
    int curCardIndex = 0;               // its pool
    int HeroIndex = 0;                  // who steps forward next
    int64_t powerNeedShow = 0;          // the player's, before the call
    Vector3 pos{0};                     // of the stage's camera
    Handle<SoundPlayLogic> soundPlay;
    std::optional<TouchHold> hold_;  // until the next hero or the list is there
};

#pragma once
#include "engine/input/PointerEvent.h"
#include "gds/ExpeditionMission.h"
#include "ui/windows/BaseUI.h"

class ExpeditionMonster;
class GameChapter;
class ItemInfoDataCell;
class OvrenButton;
namespace engine {
class Image;
class Text;
class UIRect;
}  // namespace engine

// All about a mission, beside the map: who waits there, what the stars are for, what can be won, and the way into the
// fight. A tap on another mission shows that one instead.
class ExpeditionDetailUI : public BaseUI, public PointerHandler {
public:
    void InitUIData(const Values& parameters) override;  // [Handle<GameChapter>]
    void RefreshDetailUi(Handle<GameChapter> node);
    void OnResume() override;

    void ClickChallengeBtn();
    void ClickCleanBtn();

    bool HandlesPress() const override { return true; }
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(ExpeditionDetailUI)
    void Refresh();
    void PlaceBeside(const GameChapter& node);
    void InitItemDatas();
    void InitLockStatus();
    void ShowStarTips();
    void ShowGrayChallengeTips();
    void ShowGrayMoppingTips();
    int ChallengesLeft() const;

    Handle<UIRect> infoTransform;
    Handle<Text> battleName, needPower, remainTime, tips, cost;
    std::vector<Handle<Text>> taskDesc;
    std::vector<Handle<Image>> starsGo;
    std::vector<Handle<ExpeditionMonster>> monsters;
    std::vector<Handle<ItemInfoDataCell>> items;
    Handle<OvrenButton> challengeBtn, moppingBtn;

    Handle<GameChapter> node_;
    Ref<Ovren::GDS::ExpeditionMission> mission;
};

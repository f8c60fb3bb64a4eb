#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that ranks the members by their donations for the technologies of the player's alliance.
class AllianceDonateListUi : public BaseUI {
public:
    // `parameters`: [Ref<NormalUiEntity>: its TypeId is the tab, from 1]
    void InitUIData(const Values& parameters) override;
    void ChcekType1(bool on) { GetRankList(3, on); }  // shows the ranking of all time
    void ChcekType2(bool on) { GetRankList(2, on); }  // shows the ranking of this week
    void ChcekType3(bool on) { GetRankList(1, on); }  // shows the ranking of today

private:
    BOUND(AllianceDonateListUi)
    void GetRankList(int type, bool on);
    void Ask();
    void RankListS2CInfo(const Ref<Msg::RankS2C>& result);

    std::vector<Handle<Toggle>> PlayerToggles;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoRankData;
    Handle<Image> PlayIco;
    Handle<Text> MyRank, MyName, MyValue;
    int type_ = 0;
};

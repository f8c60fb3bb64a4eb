#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Base of two windows: the ranking of an event, and the list of its rewards. A button in each window opens the other
// one.
class ActivityRankWindow : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::ActivityInfo>]
    void OnRequestRank();
    void ReceiveRank(const Ref<Msg::ActRankInfo>& answer);

protected:
    struct Titles {
        const char *ofPlayers, *ofAlliances;
    };
    virtual Titles GetTitles() const = 0;
    virtual void ShowActRank(const Msg::ActRankInfo& answer) = 0;

    bool IsAllianceRank() const;
    bool IsOutside() const;  // returns whether the ranking is one of alliances, and the player has none
    void ShowMyRank();
    void Change(std::string_view window);

    // The event whose ranking is shown. Once the ranking has arrived, its `rank` is the place of the player or of the
    // player's alliance.
    Ref<Msg::ActivityInfo> serverActivity;
    Handle<LoopScrollRect> loopScrollRect;

private:
    BOUND(ActivityRankWindow)
    void ShowTitle();

    Handle<Text> nameText, rankTxt;
    Handle<SceneObject> noAllianceGo;  // notice for a player without an alliance, in a ranking of alliances
};

#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;

// The window that celebrates the new king, if that is the player or the leader of the player's alliance. It gets the
// king's name.
class CoronationUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

private:
    BOUND(CoronationUI)
    void ShowLeader();  // shows the head of the king, who is one of the alliance's fetched members
    // Gives the king on the throne the head of a portrait: an animal's, a robot's or a hero's. Portraits without a
    // head, such as that of VIPs, become a fox.
    void ShowHead(int portrait);

    Handle<Text> kingName, meaning;
    Handle<SceneObject> heads;  // on the king's shoulders; nothing once another window shows a model of its own
    Handle<AllianceLogoImageGroup> logo;
};

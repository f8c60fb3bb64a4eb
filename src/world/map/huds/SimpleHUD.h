#pragma once
#include "world/map/huds/HudPlacement.h"

class AllianceLogoImageGroup;

// A label for things that aren't nodes, such as marches. Its template may lack any part.
class SimpleHUD : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    Handle<SceneObject> target;  // the object that the HUD follows

    void Init();  // hides all parts but the icon, and resets the colours
    void Show();
    void ShowEntityIcon();
    void Hide();
    void SetInRectangle(bool isInRect);
    void FocusToTarget();

    void SetEntityIcon(std::string_view icon);  // sets the icon's picture, and removes the actions of a tap on the icon
    void ResetEntityIcon(std::string_view icon);

    // ---- The picture over the target
    void HideFlag();
    void SetFlag(Color color);  // shows an arrow in this colour over the target
    void SetFlag(std::string_view res);
    // Shows a picture over the target. Without `atlas`, it is the portrait of a hero.
    void SetImage(std::string_view icon, std::string_view atlas = "");

    // ---- The owner
    void SetPlayerInfo(const std::string& name, int lev);
    void SetPlayerColor(Color color);
    void SetNameGoVisible(bool isVisible);
    void SetLevel(int lev);
    void SetAllianceHud(const std::string& name, const std::string& allianceLogo, Color color);
    void SetKingName(const std::string& name);
    void SetBarracksName(const std::string& name);

    // ---- Timers and progress. An empty timer is hidden.
    void UpdateKingTimer(const std::string& timer);
    void UpdateBarracksTimer(const std::string& timer);
    void ShowProcess(float process, const std::string& text, const std::string& time);
    void HideProcess();
    void SetProcessLev(int lev, const std::string& name);

    void OnLateFrame() override;

private:
    BOUND(SimpleHUD)

    Handle<Image> flag, entityIcon;
    Handle<SceneObject> nameGo, levGo, allianceGo, kingGo, barracksGo, processGo;
    Handle<Text> nameText, level2Text, levelText, allianceName;
    Handle<AllianceLogoImageGroup> logo;
    Handle<Text> kingNameText, kingTimerText, barracksNameText, barracksTimerText;
    Handle<Slider> processSlider;
    Handle<Text> processText, timeText, processLevText, processNameText;
    float minScalar = 0.7f;
    HudPlacement placement_;
};

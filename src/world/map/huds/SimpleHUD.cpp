/*
 * Drives a label whose template may have only some of the parts: the helpers at the top skip an
 * empty handle, so a setter can be called whether or not its part exists. Init switches the groups
 * off, and setters such as SetLevel or SetKingName switch their group on again as they write into
 * it. On late frames the label is placed at its target through placement_; without a target it
 * stays where it is.
 */
#include "world/map/huds/SimpleHUD.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "content/AssetManager.h"
#include "engine/motion/TweenAnimation.h"
#include "world/map/camera/WorldCameraController.h"

BIND(SimpleHUD, flag, entityIcon, nameGo, levGo, allianceGo, kingGo, barracksGo, processGo, nameText, level2Text,
     levelText, allianceName, logo, kingNameText, kingTimerText, barracksNameText, barracksTimerText, processSlider,
     processText, timeText, processLevText, processNameText, minScalar)

namespace {

constexpr float kSmallestSimpleHud = 0.7f;

void SwitchPart(const Handle<SceneObject>& part, bool isOn) {
    if (part) part->SetActive(isOn);
}

void SwitchPart(const Handle<Component>& part, bool isOn) {
    if (part) part->Owner().SetActive(isOn);
}

void WritePart(const Handle<Text>& part, const std::string& text) {
    if (part) part->SetText(text);
}

void TintPart(const Handle<Graphic>& part, Color color) {
    if (part) part->SetColor(color);
}

}  // namespace

void SimpleHUD::Init() {
    minScalar = kSmallestSimpleHud;
    HideFlag();
    TintPart(entityIcon, Color());
    TintPart(nameText, Color());
    for (const auto& group : {nameGo, levGo, kingGo, barracksGo, allianceGo, processGo}) SwitchPart(group, false);
}

// Differs from ShowEntityIcon only in the icon. Groups that the setters have switched on stay on
// in both.
void SimpleHUD::Show() {
    Owner().SetActive(true);
    SwitchPart(entityIcon, false);
}

void SimpleHUD::ShowEntityIcon() {
    // Returns early for an icon that is already visible, so repeated calls don't restart its
    // animation. An icon that is active itself but sits under a hidden label passes the test and
    // is shown.
    if (!entityIcon || entityIcon->Owner().IsActiveInScene()) return;
    Owner().SetActive(true);
    SwitchPart(entityIcon, true);
    if (const auto appearing = entityIcon->GetComponent<TweenAnimation>()) appearing->Restart();
}

void SimpleHUD::Hide() { Owner().SetActive(false); }

void SimpleHUD::SetInRectangle(bool isInRect) {
    if (!target) return;
    Owner().SetActive(isInRect);
    // Places the label right away, so that it doesn't have to wait for the next late frame to
    // reach its target.
    if (isInRect) OnLateFrame();
}

void SimpleHUD::OnLateFrame() {
    if (target) placement_.Place(Owner(), *target, minScalar);
}

void SimpleHUD::FocusToTarget() {
    if (target) WorldCameraController::FocusCameraAt(target->Position(), WorldCameraController::kCloseDistance);
}

// ---- Pictures ----

void SimpleHUD::SetEntityIcon(std::string_view icon) {
    ResetEntityIcon(icon);
    // ResetEntityIcon alone keeps the actions of a tap; call that one for an icon that must go on
    // reacting.
    if (const auto button = entityIcon ? entityIcon->GetComponent<Button>() : nullptr) button->onClick.Clear();
}

void SimpleHUD::ResetEntityIcon(std::string_view icon) {
    if (!entityIcon) return;
    entityIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_WorldMap));
    // The new sprite may have other dimensions than the last one, so the image takes its size from
    // it.
    entityIcon->SetNaturalSize();
}

void SimpleHUD::HideFlag() { SwitchPart(flag, false); }

void SimpleHUD::SetFlag(Color color) {
    SetFlag("UI_deco_GreenArrow");
    // Has to follow SetFlag(res), which resets the tint at its end; in the other order the arrow
    // would lose its colour.
    TintPart(flag, color);
}

void SimpleHUD::SetFlag(std::string_view res) {
    SetImage(res, AssetManager::Atlas_Common);
    TintPart(flag, Color());
}

void SimpleHUD::SetImage(std::string_view icon, std::string_view atlas) {
    // The tint isn't touched here. SetFlag(res) resets it after this call.
    if (!flag) return;
    SwitchPart(flag, true);
    flag->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas.empty() ? AssetManager::Atlas_Hero : atlas));
}

// ---- The owner ----

void SimpleHUD::SetPlayerInfo(const std::string& name, int lev) {
    SetNameGoVisible(true);
    WritePart(nameText, name);
    // This level goes to level2Text, while SetLevel writes to levelText and switches levGo on, so
    // the two are set independently.
    WritePart(level2Text, std::to_string(lev));
}

void SimpleHUD::SetPlayerColor(Color color) { TintPart(nameText, color); }

void SimpleHUD::SetNameGoVisible(bool isVisible) { SwitchPart(nameGo, isVisible); }

void SimpleHUD::SetLevel(int lev) {
    SwitchPart(levGo, true);
    WritePart(levelText, std::to_string(lev));
}

void SimpleHUD::SetAllianceHud(const std::string& name, const std::string& allianceLogo, Color color) {
    SwitchPart(allianceGo, true);
    // An empty logo name hides the logo and skips InitLogo, but the alliance's name is still
    // written.
    SwitchPart(logo, !allianceLogo.empty());
    if (logo && !allianceLogo.empty()) logo->InitLogo(allianceLogo);
    WritePart(allianceName, name);
    TintPart(allianceName, color);
}

void SimpleHUD::SetKingName(const std::string& name) {
    SwitchPart(kingGo, true);
    WritePart(kingNameText, name);
}

void SimpleHUD::SetBarracksName(const std::string& name) {
    SwitchPart(barracksGo, true);
    WritePart(barracksNameText, name);
}

// ---- Timers and progress ----

void SimpleHUD::UpdateKingTimer(const std::string& timer) {
    // An empty string hides the text's object, and the next text that isn't empty brings it back.
    // The group kingGo is left alone, as SetKingName switches it on.
    SwitchPart(kingTimerText, !timer.empty());
    WritePart(kingTimerText, timer);
}

void SimpleHUD::UpdateBarracksTimer(const std::string& timer) {
    SwitchPart(barracksTimerText, !timer.empty());
    WritePart(barracksTimerText, timer);
}

void SimpleHUD::ShowProcess(float process, const std::string& text, const std::string& time) {
    SwitchPart(processGo, true);
    // timeText has a switch of its own besides processGo, here and in HideProcess, so a change to
    // one method needs the same change in the other.
    SwitchPart(timeText, true);
    if (processSlider) processSlider->SetFraction(process);
    WritePart(processText, text);
    WritePart(timeText, time);
}

void SimpleHUD::HideProcess() {
    SwitchPart(processGo, false);
    SwitchPart(timeText, false);
}

void SimpleHUD::SetProcessLev(int lev, const std::string& name) {
    // Without the group, level and name aren't written, even if their texts exist.
    if (!processGo) return;
    WritePart(processLevText, std::to_string(lev));
    WritePart(processNameText, name);
}

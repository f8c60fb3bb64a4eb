/*
 * Shows a menu of actions beside a chat line and passes the id of the tapped button to whoever
 * opened it. The templated ShowHud picks the visible buttons and stores the callback before it
 * activates the object, so OnClick needs such a call first. SetPos belongs after that choice,
 * because the visible buttons decide the menu's height.
 */
#include "social/chat/window/ChatTouchTips.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/device/Device.h"
#include "engine/input/TapJudge.h"

BIND(ChatTouchTips, Buttons, ButtonsTransform, Helplines, OnClick, HideHud, OpenHelplines)

Handle<ChatTouchTips> ChatTouchTips::Create(SceneObject& parent) {
    const auto menu = AssetManager::Instance()->LoadPrefab("ChatTouch_tips", AssetManager::NewPrefab_Path);
    return menu->Instantiate(&parent)->GetComponent<ChatTouchTips>();
}

void ChatTouchTips::ShowEntries(bool isMine, bool isTranslated) {
    // The values follow the order of Entry: a translated line of another player offers Copy, Block
    // and ShowSource.
    for (int i = 0; const bool isShown : {true, !isMine && !isTranslated, !isMine, false, !isMine && isTranslated})
        Buttons.at(i++)->Owner().SetActive(isShown);
}

void ChatTouchTips::OfferHelplines(const std::string& text) {
    Helplines->SetActive(text.find("findahelpline.com") != text.npos);
}

void ChatTouchTips::OpenHelplines() {
    Device::Current().OpenPage("https://findahelpline.com");
    HideHud();
}

void ChatTouchTips::ShowHud() {
    Owner().SetActive(true);
    TapJudge::Current().NoteRingOpened();
}
void ChatTouchTips::HideHud() { Owner().SetActive(false); }

void ChatTouchTips::SetPos(Vector3 position, float lowest) {
    constexpr float kAway = 70;
    Layout::Rebuild(*ButtonsTransform);
    const float edge = Owner().Rect()->Size().y / 2, half = ButtonsTransform->Rect()->Size().y / 2;
    // With half = 50 and edge = 640, y = -600 becomes -480.
    if (position.y - half <= std::max(lowest, -edge))
        position.y += half + kAway;
    else if (position.y + half >= edge)
        position.y -= half + kAway;
    ButtonsTransform->SetLocalPosition(position);
}

void ChatTouchTips::OnClick(int id) {
    AudioManager::PlaySfx(AudioManager::BtnNormalSound, 0, false);
    actionOnClick(id);
}

/*
 * Shows the substitute for the help desk, which LocalPlatform opens when the game calls the help
 * desk library. Show creates the desk from a template and keeps the player's data in it; Send
 * passes them on with the letter as another call to the same library, which LocalPlatform records.
 */
#include "platform/LocalSupportDesk.h"

#include "engine/content/Assets.h"
#include "engine/controls/InputField.h"
#include "platform/NativeService.h"
#include "ui/text/LocalizationMgr.h"

BIND(LocalSupportDesk, answers, conversation, about, receipt, letter, Send, Close)

void LocalSupportDesk::Show(bool isConversation, const Json& player) {
    // A desk outlives its scene, so an earlier one may still be open and has to go first.
    if (const auto open = SceneObject::FindComponent<LocalSupportDesk>()) open->Close();
    const auto desk =
        Assets::Current().Get<Template>("System/SupportDesk")->Instantiate()->GetComponent<LocalSupportDesk>();
    desk->Owner().KeepAcrossScenes();  // the player may be writing while another scene is loaded
    desk->player_ = player;
    desk->answers->SetActive(!isConversation);
    desk->conversation->SetActive(isConversation);
    // The member names must match those in OvrenHelpShiftManager::GetTags.
    desk->about->SetText(Word("Support.About", {player["UserID"].AsText(), player["ServerID"].AsText(),
                                                player["PlayerLevel"].AsText(), player["VipLevel"].AsText()}));
}

void LocalSupportDesk::Send() {
    if (letter->GetText().empty()) return;
    kHelpDesk.Call("letter", {{"text", letter->GetText()}, {"player", player_}});
    letter->SetText("");
    receipt->SetText(Word("Support.Kept"));
}

void LocalSupportDesk::Close() { Owner().Destroy(); }

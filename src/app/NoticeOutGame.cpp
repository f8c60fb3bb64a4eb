#include "app/NoticeOutGame.h"

#include "app/AccountData.h"
#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "gds/ServerConfig.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(NoticeOutGame, title, content, urltext, closebtn, urlbtn, quitbtn, timeoutbtn, OnClickTimeOut, OnClickBtn, OpenUrl,
     OnClickQuit)

void NoticeOutGame::Show(Form form, const std::string& titleText, const std::string& text) {
    form_ = form;
    Owner().SetActive(true);
    title->SetText(titleText);
    content->SetText(text);
    for (const auto& button : {closebtn, urlbtn, quitbtn, timeoutbtn}) button->SetActive(false);
    cb = nullptr;
}

void NoticeOutGame::Init(const AccountData& account, Action done) {
    if (account.Title.empty()) {
        Hide();
        return done();
    }
    OvrenLocalEventLogManager::RecordEvent("100118");
    Show(Form::Notice, account.Title, account.Content);
    cb = std::move(done);
    closebtn->SetActive(account.CloseType);
    url_ = account.OpenUrl;
    urlbtn->SetActive(!url_.empty());
    quitbtn->SetActive(!account.CloseType && url_.empty());
    urltext->SetText(account.UrlButtonName.empty() ? LocalizationMgr::GetTextForKey("Btn.ContactService")
                                                   : account.UrlButtonName);
}

void NoticeOutGame::InitTimeOut(const std::string& errorCode, Action callback) {
    if (form_ == Form::UnSupport) return;
    Show(Form::TimeOut, LocalizationMgr::GetTextForKey("Title.Tips"),
         fmt::format("{}\n({})", LocalizationMgr::GetTextForKey("Tips.NetworkNotReachable"), errorCode));
    closebtn->SetActive(true);
    cb = std::move(callback);
}

void NoticeOutGame::HideTimeOut() {
    if (form_ == Form::TimeOut) Hide();
}

void NoticeOutGame::InitUnSupport() {
    Show(Form::UnSupport, LocalizationMgr::GetTextForKey("Title.Tips"),
         LocalizationMgr::GetTextForKey("UI.DeviceNotSupported"));
    quitbtn->SetActive(true);
}

void NoticeOutGame::OnClickBtn() {
    if (form_ == Form::Notice) OvrenLocalEventLogManager::RecordEvent("100119");
    Hide();
    std::exchange(cb, nullptr)();
}

void NoticeOutGame::OnClickTimeOut() {
    Device::Current().OpenPage(ServerConfigManager::Instance()->GetServerDownOpenUrl());
    Hide();
}

void NoticeOutGame::OpenUrl() { Device::Current().OpenPage(url_); }
void NoticeOutGame::OnClickQuit() { Engine::Current().Quit(); }

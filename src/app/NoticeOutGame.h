#pragma once

class AccountData;

// The window for messages on the loading screen: notices before the game, and problems that keep the game from
// starting.
class NoticeOutGame : public Component {
public:
    using Action = Delegate<void()>;
    // Shows the notice that came with the account. `cb` is called when the player closes it, or at once if there is no
    // notice.
    void Init(const AccountData& account, Action cb);
    // Shows that a service doesn't respond, unless the window already says that the device is too weak. `callback` is
    // called when the player closes the message.
    void InitTimeOut(const std::string& errorCode, Action callback = nullptr);
    void HideTimeOut();  // hides the message of InitTimeOut, when the service has responded after all
    void InitUnSupport();
    void Hide() { Owner().SetActive(false); }

    void OnClickBtn();
    void OpenUrl();
    void OnClickQuit();
    // Opens the web page with the state of the servers. Its button, `timeoutbtn`, is never shown so far.
    void OnClickTimeOut();

private:
    BOUND(NoticeOutGame)
    enum class Form { Notice, TimeOut, UnSupport };
    void Show(Form form, const std::string& titleText, const std::string& text);

    Handle<Text> title, content, urltext;
    Handle<SceneObject> closebtn, urlbtn, quitbtn, timeoutbtn;
    Form form_ = Form::Notice;
    std::string url_;
    Action cb;
};

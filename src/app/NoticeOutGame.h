#pragma once
#include <string>

class AccountData;
namespace engine {
class Text;
}

// The notice board of the loading screen: what the game's makers have to say before one plays, and what keeps the game
// from beginning.
class NoticeOutGame : public Component {
public:
    using Action = Delegate<void()>;
    // The notice that came with the account. `cb` is called when the player may go on; without a notice, at once.
    void Init(const AccountData& account, Action cb);
    // Never takes the place of the word that the device is too weak. `callback` is called when it is closed.
    void InitTimeOut(const std::string& errorCode, Action callback = nullptr);
    void HideTimeOut();  // somebody has answered after all
    void InitUnSupport();
    void Hide() { Owner().SetActive(false); }

    void OnClickBtn();
    void OpenUrl();
    void OnClickQuit();
    void OnClickTimeOut();  // to the page that tells how the servers are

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

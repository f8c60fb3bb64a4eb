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
    void InitTimeOut(const std::string& errorCode);
    void InitUnSupport();
    void Hide() { Owner().SetActive(false); }

    void OnClickBtn();
    void OpenUrl();
    void OnClickQuit();

private:
    BOUND(NoticeOutGame)
    void Show(const std::string& titleText, const std::string& text);

    Handle<Text> title, content, urltext;
    Handle<SceneObject> closebtn, urlbtn, quitbtn;
    std::string url_;
    Action cb;
};

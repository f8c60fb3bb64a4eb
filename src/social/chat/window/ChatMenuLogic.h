#pragma once
#include "social/chat/ChatData.h"
#include "ui/windows/BaseUI.h"

class ChatInfoItem;
class ChatTouchTips;
class LoopScrollRect;
class UIMaskManager;
namespace engine {
class InputField;
}

// The chat window, which shows one channel at a time. While the world channel is open, the window requests new lines
// every second; lines of the alliance are pushed. The view follows the newest line unless the player reads further up.
// Parameter: the channel.
class ChatMenuLogic : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnExit() override;
    void OnFrame() override;

    void ChangeChatTypeStellarToggle(bool isOn);
    void ChangeChatTypeAllianceToggle(bool isOn);
    void OnClickNewTips();
    void OnViewMove(Vector2 position);
    void OnScrollBarMove(float value);

    // ---- Writing (ChatMenuLogicInput.cpp)
    void SendChat();
    void OnEndValueChange(std::string text);
    void OpenEmojiUi();
    void OnClickEmojiBack();
    void OnClickEmoji(Handle<BaseItemData> cell);

    // ---- The menu of a line (ChatMenuLogicInput.cpp)
    void OnClickItem(const Value& item);
    void OnClick(int id);

private:
    BOUND(ChatMenuLogic)
    using Page = std::vector<Ref<Msg::ChatMsg>>;
    enum class Phase {
        Settling,  // the view is scrolling to the newest line
        Reading,   // the view follows new lines
        Writing,   // the player's own line is being sent; other lines wait until it appears
    };
    // Number of lines that the list shows at first, and that each pull for older lines adds.
    static constexpr int minCount = 10;
    // Before new lines are added to the world channel, its oldest lines are removed if it has more than this number;
    // before older lines are added, if it has more than three times this number. A channel that shows this many lines
    // requests no older ones.
    static constexpr int curMax = 1000;

    ChatChannelType::Id Channel() const { return static_cast<ChatChannelType::Id>(mIndex); }
    bool IsWorld() const { return Channel() == ChatChannelType::ChatTypeStellar; }
    void RefreshLoopScroll(int index);
    void RefreshTalk();
    void FollowMembership();
    void InitChatDatas(int addCount);
    const ChatLines& CurTypeDatas();

    void Enter(Phase phase);
    bool IsIn(Phase phase) const;
    bool IsHeldBack(ChatViewState state) const { return IsIn(Phase::Writing) && state != ChatViewState::ListViewSelf; }

    // ---- The view
    void SetListView(ChatViewState state);
    void BindLines();
    void ShowNewest();
    void ShowFirstFill();
    Routine RefrehZero();
    bool CanScroll() const;
    float RowsBelowView() const;
    void ShowNewTips(const NewChatData& data);
    void HideNewTips();
    void HideNewTips(int newNum);

    // ---- More lines
    void RefreshNewChat(const Value& news);
    void RemoveWorldLines(const RemovedLines& removed);
    void GatherPush(const NewChatData& data);
    void AddChatDatas(NewChatData& data);
    void AddWorldPage(NewChatData& data);
    // Adds lines to the world channel and returns how many of them are new and written by other players.
    int AddWorldLines(std::span<const Ref<Msg::ChatMsg>> lines);
    void IsHadLocalData();
    void CheckNewChat();
    void CheckNew();
    void GetNewData(int64_t mineCurTime);
    void CheckOld(int64_t num);
    // If the player lifts the finger in this frame, returns how far it is above the point where it went down, in
    // pixels; otherwise nothing.
    std::optional<float> EndOfPull();

    // ---- Writing
    void SendTalk(const std::string& text);
    void Send(ChatContentType::Id kind, std::string chars, Delegate<void()> refused = {});
    void ShowInput();
    void PlaceMenu();
    void ClearInput();
    void ChatCopy();
    void ChatTranslate();
    void AddShieldMsg();
    void ChaViewOrigion();

    std::vector<Handle<LoopScrollRect>> Scrolls;
    std::vector<Handle<Toggle>> Toggles;
    Handle<SceneObject> NewTips, NoAllianceObj, EmojiObj;
    Handle<Text> NewNum, InputText;
    Handle<InputField> inputTargetField;
    Handle<LoopScrollRect> EmojiScrollRect;
    Handle<UIMaskManager> MaskManager;

    int mIndex = 0;  // index of the shown channel: 0 for the world, 1 for the alliance
    Handle<LoopScrollRect> Scroll;
    std::optional<ChatLines> _chatDatasStellar;  // lines of the world channel; nothing until its tab is first shown
    ChatLines _chatDatasAlliance;
    ChatLines ChatDatas;  // the lines that the view shows
    // Older and newer lines of the world channel that have arrived, but aren't shown yet.
    Page _chatDatasOld, _chatDatasNew;
    // Lines of the alliance's channel that were pushed in this frame, to refresh the list once for all of them.
    std::optional<NewChatData> pushed_;

    Phase phase_ = Phase::Settling;
    double phaseSince_ = 0;  // real time at which the current phase began
    int64_t timeOld = 0;     // server time in seconds when older lines were last requested or added
    int NewNums = 0;         // number of new lines below the view that the player hasn't seen

    std::string InputStr;
    bool isInit = false;  // whether the emoji picker has been filled
    Handle<ChatTouchTips> TouchTips;
    Handle<ChatInfoItem> tapped_;
    // The line whose menu is open; its cell may show another line when the player chooses an entry.
    Ref<ChatData> curData;
};

#pragma once

enum class ProtoDataType { None, ResourceModel, PlayerInfoModel, ResourceViewModel, BagModel, AllianceModel };

// A text that follows the values of a model. Its template contains tokens: "Gold: {{c:Money}}" is the money with
// separators, "k" counts from the old amount to the new one, "t" and "ts" are durations.
class OvrenBindTxt : public Component {
public:
    void OnCreate() override;
    void OnStart() override { ChangeTxt(); }

private:
    BOUND(OvrenBindTxt)
    void ChangeTxt();
    std::string Expand(const std::string& token);
    std::string CountTo(const std::string& name, int64_t amount);
    void TweenFinish();

    ProtoDataType listener = ProtoDataType::None;
    Handle<Text> txt;
    std::string originTxt;                     // the template's text with its tokens
    std::map<std::string, int64_t> lastScore;  // latest amount of each value that has a token "k", by the value's name
    std::string TargetTxt;                     // final amount of money, shown when the counting has ended
    Tweener counting_;
};

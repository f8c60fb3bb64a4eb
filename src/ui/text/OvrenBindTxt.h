#pragma once
#include <string>

namespace engine {
class Text;
}

enum class ProtoDataType { None, ResourceModel, PlayerInfoModel, ResourceViewModel, BagModel, AllianceModel };

// A text that follows a model by itself. Its template says what: "Gold: {{c:Money}}" is the money with separators,
// "k" counts up to a new amount, "t" and "ts" are durations.
class OvrenBindTxt : public Component {
public:
    void OnCreate() override;
    void OnStart() override { ChangeTxt(); }
    void OnDestroy() override;

private:
    BOUND(OvrenBindTxt)
    void ChangeTxt();
    std::string Expand(const std::string& token);
    void CountTo(int64_t amount);
    void SetCounted(double amount);

    ProtoDataType listener = ProtoDataType::None;
    Handle<Text> txt;
    std::string originTxt;  // with its tokens
    int64_t lastScore = 0;  // the amount that was counted up to
    double counted_ = 0;    // how far it has got
};

#pragma once
#include <string>
#include "engine/motion/Tweener.h"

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

private:
    BOUND(OvrenBindTxt)
    void ChangeTxt();
    std::string Expand(const std::string& token);
    std::string CountTo(const std::string& name, int64_t amount);
    void TweenFinish();

    ProtoDataType listener = ProtoDataType::None;
    Handle<Text> txt;
    std::string originTxt;                     // with its tokens
    std::map<std::string, int64_t> lastScore;  // the amounts that were counted up to
    std::string TargetTxt;                     // the money, once it has been counted
    Tweener counting_;
};

/*
 * Rewrites a text from its template when a model reports a change. OnCreate registers ChangeTxt
 * under the model's name, and ChangeTxt hands each {{token}} to Expand, which reads the value and
 * formats it by the token's type. A token of type k goes on to CountTo, whose tween later writes
 * to the same element as ChangeTxt.
 */
#include "ui/text/OvrenBindTxt.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"

BIND(OvrenBindTxt, listener, txt)

static std::string NameOf(ProtoDataType model) {
    // Indexed by the enum's value, so the names must stay in the order of ProtoDataType.
    static constexpr const char* kNames[] = {"",         "ResourceModel", "PlayerInfoModel", "ResourceViewModel",
                                             "BagModel", "AllianceModel"};
    return kNames[static_cast<int>(model)];
}

void OvrenBindTxt::OnCreate() {
    ModelManager::GetInstance().AddDataNotify(NameOf(listener), {this, &OvrenBindTxt::ChangeTxt});
}

void OvrenBindTxt::ChangeTxt() {
    // Keeps the template before the first SetText below overwrites its tokens.
    if (originTxt.empty()) originTxt = txt->GetText();
    std::string text;
    for (size_t at = 0; at < originTxt.size();) {
        // In "Gold: {{c:Money}}", open is 6 and close 15, so Expand gets "c:Money" and the search
        // goes on at 17. Without a further complete token, close is npos and the rest is copied as
        // written.
        const size_t open = std::min(originTxt.find("{{", at), originTxt.size()), close = originTxt.find("}}", open);
        text += originTxt.substr(at, close == std::string::npos ? close : open - at);
        if (close == std::string::npos) break;
        text += Expand(originTxt.substr(open + 2, close - open - 2));
        at = close + 2;
    }
    txt->SetText(text);
}

std::string OvrenBindTxt::Expand(const std::string& token) {
    const auto model = ModelManager::GetInstance().GetModelForName(NameOf(listener));
    if (!model) return "";
    const size_t colon = token.find(':');
    const std::string type = colon == std::string::npos ? "" : token.substr(0, colon);
    const std::string name = token.substr(colon == std::string::npos ? 0 : colon + 1);
    const std::string text = model->GetValueForName(name).ToText();
    char* end = nullptr;
    const int64_t amount = std::strtoll(text.c_str(), &end, 10);
    if (text.empty() || *end) return text + type;
    if (type == "t") return OvrenUtils::GetTimeString(static_cast<int>(amount), OvrenUtils::kAllUnits);
    if (type == "ts") return OvrenUtils::GetHoursString(static_cast<int>(amount));
    if (type == "k") return CountTo(name, amount);
    // An unknown type is put behind the number: {{%:Rate}} with the value 5 gives "5%".
    return type.empty() || type == "c" ? OvrenUtils::GetStrForNumber(amount) : text + type;
}

// Counts from the last amount to the new one, and returns the text of the new one. The counting replaces the element's
// whole text by the number until the model's next change.
std::string OvrenBindTxt::CountTo(const std::string& name, int64_t amount) {
    const bool isMoney = name == "Money";
    const auto written = [isMoney](int64_t number) {
        return isMoney ? OvrenUtils::GetStrForNumber(number) : OvrenUtils::GetSymbolForNumber(number);
    };
    if (isMoney) TargetTxt = written(amount);
    // The map creates a missing entry as 0, so the first amount counts up from 0.
    const int64_t before = std::exchange(lastScore[name], amount);
    if (before == amount) return written(amount);

    // The element has one tween for all its tokens, so a second changed token of type k stops the
    // counting of the first.
    counting_.Kill();
    counting_ =
        Tweener::Count(static_cast<double>(before), static_cast<double>(amount), 0.5f, this,
                       [this, written](double step) { txt->SetText(written(static_cast<int64_t>(std::floor(step)))); });
    if (isMoney) {
        // Restarts the delay at each change, so that TweenFinish comes after the latest count of
        // 0.5 seconds.
        CancelCall(&OvrenBindTxt::TweenFinish);
        CallAfter(0.6, &OvrenBindTxt::TweenFinish);
    }
    return written(amount);
}

void OvrenBindTxt::TweenFinish() { txt->SetText(TargetTxt); }

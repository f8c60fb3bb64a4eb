#include "ui/text/OvrenBindTxt.h"

#include "core/OvrenUtils.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"

BIND(OvrenBindTxt, listener, txt)

static std::string NameOf(ProtoDataType model) {
    static constexpr const char* kNames[] = {"",         "ResourceModel", "PlayerInfoModel", "ResourceViewModel",
                                             "BagModel", "AllianceModel"};
    return kNames[static_cast<int>(model)];
}

void OvrenBindTxt::OnCreate() {
    ModelManager::GetInstance().AddDataNotify(NameOf(listener), {this, &OvrenBindTxt::ChangeTxt});
}

void OvrenBindTxt::OnDestroy() {
    ModelManager::GetInstance().RemoveDataNotifyToModel(NameOf(listener), {this, &OvrenBindTxt::ChangeTxt});
}

void OvrenBindTxt::ChangeTxt() {
    if (originTxt.empty()) originTxt = txt->GetText();
    std::string text;
    for (size_t at = 0; at < originTxt.size();) {
        const size_t open = std::min(originTxt.find("{{", at), originTxt.size()), close = originTxt.find("}}", open);
        text += originTxt.substr(at, open - at);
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
    if (text.empty() || *end) return text;
    if (type == "t") return OvrenUtils::GetTimeString(static_cast<int>(amount), -100);
    if (type == "ts") return OvrenUtils::GetHoursString(static_cast<int>(amount));
    if (type == "k") {
        CountTo(amount);
        const auto shown = static_cast<int64_t>(counted_);
        return name == "Money" ? OvrenUtils::GetStrForNumber(shown) : OvrenUtils::GetSymbolForNumber(shown);
    }
    return OvrenUtils::GetStrForNumber(amount);
}

void OvrenBindTxt::CountTo(int64_t amount) {
    if (std::exchange(lastScore, amount) == amount) return;
    Tweener::Count(counted_, static_cast<double>(amount), 0.5f, this, &OvrenBindTxt::SetCounted);
}

void OvrenBindTxt::SetCounted(double amount) {
    counted_ = amount;
    ChangeTxt();
}

#pragma once
#include "ui/widgets/BaseItemData.h"

// The card of a chat line that shares a place, a scout's report, an alliance, a rally or a gift.
class ChatShareCoordinateCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(ChatShareCoordinateCell)
    void Show(const std::string& title, const std::string& content);

    Handle<Text> TitleText, ContentText;
};

// The card of a shared battle report, with the result and both opponents.
class ChatBattleReportCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(ChatBattleReportCell)
    void ShowDefender(const Msg::MsgContentBattleReport& battle);

    Handle<Text> ShareText;
    Handle<Image> AttackerIcon, DeffenceIcon;
    Handle<Text> AttackerNameText, DeffenceNameText;
};

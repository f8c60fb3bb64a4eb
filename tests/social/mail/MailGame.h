#pragma once
#include "rules/ItemId.h"
#include "social/mail/MailModel.h"
#include "social/mail/reports/ReportModel.h"
#include "tests/support/GameTest.h"
#include "tests/support/Post.h"

// A player who gets mail, writes letters, and has neighbours to write to.
class MailGame : public GameTest {
protected:
    void News(const std::string& text) {
        Change([text](server::Player& player) { server::SendSystemMail(player, SystemMailId::News, {"", text}); });
    }
    void Gift() {
        Change([](server::Player& player) {
            server::SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, 70}});
        });
    }
    static int CountOf(MailType type) { return Model<MailModel>()->GetMailDataCount(type); }
    static std::vector<std::string> TextsOf(MailType type) {
        std::vector<std::string> texts;
        CountOf(type);
        for (const auto& mail : Model<MailModel>()->GetDatas())
            texts.push_back(mail->GetMailTietle() + Model<ReportModel>()->GetReportMsg(*mail, false));
        return texts;
    }
    // A line of a thread that only the client knows of.
    void PushLine(const std::string& thread, int64_t time, const std::string& text) {
        Push(Msg::Mail{.Id = thread,
                       .SendUid = 5000,
                       .SendName = thread,
                       .ChatMsgs = {MakeRef<Msg::MailChatMsg>(Msg::MailChatMsg{5000, text, time})},
                       .NanoSeconds = time});
    }
    std::string NameOfNeighbour(int which = 0) {
        std::vector<std::string> names;
        Change([&](server::Player& player) {
            server::SettleNeighbours(player.world);
            for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>())
                if (server::IsNeighbour(player.world, uid)) names.push_back(server::NameOf(player.world, uid));
        });
        return names.at(which);
    }
    void WriteTo(const std::string& name, const std::string& text) {
        Post::OpenTab(*this, MailTypePrivate);
        Tap("Write");
        Type("InputFieldText", text);
        Type("AddresseeInputFieldText", name + "\n");
        Settle();
        Tap("SendButton");
    }
    bool Shows(const std::string& part) { return Describe().find(part) != std::string::npos; }
};

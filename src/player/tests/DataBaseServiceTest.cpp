/*
 * Checks the local database of mails, conversations and tables through the shared DataBaseService.
 * LogIn stands for a change of player: it replaces the player's model and reopens the database for
 * that uid. Since the service outlives a test, the destructor closes its connection.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/data/Database.h"
#include "engine/device/Files.h"
#include "events/activities/ActivitySqlEntity.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "player/PlayerInfoModel.h"
#include "social/mail/S_MailChatMsg.h"
#include "social/mail/S_MailItemInfo.h"

namespace {

class DataBaseServiceTest : public testing::Test {
protected:
    ~DataBaseServiceTest() override {
        data.CloseConnection();
        ModelManager::GetInstance().UnRegisterModel();
    }
    void LogIn(int64_t uid, int server = 1) {
        ModelManager::GetInstance().UnRegisterModel();
        // InitDataBase gets the uid alone, so the original server, which is part of a mail's
        // owner, has to be in the model by then.
        ModelManager::GetInstance().RegisterModel(MakeRef<PlayerInfoModel>());
        Model<PlayerInfoModel>()->ReceivePlayerInfoMessage(
            MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.uid = uid, .originalServerId = server}));
        data.CloseConnection();
        data.InitDataBase(uid);
    }
    int AddMail(const std::string& owner, int type) {
        S_MailItemInfo mail;
        mail.PlayerUId = owner;
        mail.MailType = type;
        // A quote and a semicolon must be stored as plain text, and the sender's id on the next
        // line needs more than 32 bits.
        mail.SendName = "O'Neill; DROP TABLE";
        mail.SendUid = 5'000'000'000;
        mail.ReadState = true;
        data.Insert(mail);
        // Insert has filled in the id of the new row.
        return mail.AutoId;
    }
    Engine engine;
    DataBaseService& data = DataBaseService::GetInstance();
};

TEST_F(DataBaseServiceTest, EachPlayerHasHisOwnMails) {
    LogIn(42);
    const int id = AddMail("42_OriginServerId_1_MailData", 3);
    AddMail("42_OriginServerId_1_MailData", 4);
    // Same uid but another original server, so this mail counts nowhere below: -1 finds the two
    // others, of all types, and 3 finds one.
    AddMail("42_OriginServerId_2_MailData", 3);
    EXPECT_EQ(data.GetMailData(-1).size(), 2u);
    ASSERT_EQ(data.GetMailData(3).size(), 1u);

    const auto mail = data.GetMailItemInfoId(id);
    EXPECT_EQ(mail->SendName, "O'Neill; DROP TABLE");
    EXPECT_EQ(mail->SendUid, 5'000'000'000);
    EXPECT_TRUE(mail->ReadState);
    mail->MailType = 5;
    data.Update(*mail);
    EXPECT_EQ(data.GetMailData(3).size(), 0u);
    data.Dele<S_MailItemInfo>(id);
    // Deleting a row that is already gone must do no harm.
    data.Dele<S_MailItemInfo>(id);
    EXPECT_FALSE(data.GetMailItemInfoId(id));

    LogIn(7);
    EXPECT_TRUE(data.GetMailData(-1).empty());
    LogIn(42);
    // The mail of type 4 is left of the two; the visit of player 7 didn't touch it.
    EXPECT_EQ(data.GetMailData(-1).size(), 1u);
    data.CloseConnection();
    EXPECT_THROW(data.GetMailData(-1), std::logic_error);
}

TEST_F(DataBaseServiceTest, ConversationsAreInOrder) {
    LogIn(42);
    std::vector<Ref<S_MailChatMsg>> lines;
    for (const int time : {5, 1, 3})
        lines.push_back(MakeRef<S_MailChatMsg>(S_MailChatMsg{.MailId = "a", .NanoSeconds = time, .PlayerUId = 42}));
    lines.push_back(MakeRef<S_MailChatMsg>(S_MailChatMsg{.MailId = "b", .PlayerUId = 42}));
    // Same conversation but another player; like the line of "b", it must be missing from the
    // result.
    lines.push_back(MakeRef<S_MailChatMsg>(S_MailChatMsg{.MailId = "a", .PlayerUId = 7}));
    data.InsertData(lines);
    std::vector<int64_t> times;
    for (const auto& line : data.GetMailChatMsgData("a")) times.push_back(line->NanoSeconds);
    EXPECT_THAT(times, testing::ElementsAre(1, 3, 5));
}

// If the game was stopped after it created the file, the tables are missing.
TEST_F(DataBaseServiceTest, AnEmptyFileGetsItsTables) {
    // Written before LogIn, which then finds an existing file without tables.
    Files::Write(Files::PersistentFolder() + "/ovren_karnvelde_42", "");
    LogIn(42);
    EXPECT_GT(AddMail("x", 1), 0);
}

}  // namespace

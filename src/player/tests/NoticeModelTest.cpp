/*
 * Checks the order of notices, when they open by themselves and when they get a red point. The
 * fixture registers a player first, and LogIn then creates the model. Calling LogIn again
 * simulates a new login: what the old model held in memory is lost, while stored marks remain.
 */
#include "player/NoticeModel.h"

#include "core/OvrenUtils.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/tests/WindowTest.h"

namespace {

using enum Msg::NoticeEjectType;

class NoticeModelTest : public WindowTest {
protected:
    NoticeModelTest() {
        SceneObject::Create("network")->AddComponent<OvrenNetworkManager>();
        const auto player = MakeRef<PlayerInfoModel>();
        ModelManager::GetInstance().RegisterModel(player);
        player->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(Msg::PlayerInfo{.uid = 1234}));
        LogIn();
    }
    ~NoticeModelTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void LogIn() { model = MakeRef<NoticeModel>(); }
    void Receive(std::initializer_list<Msg::Notice> notices) {
        Msg::NoticeList list;
        for (const auto& notice : notices) list.notices.push_back(MakeRef<Msg::Notice>(notice));
        model->ReceiveNotice(list);
    }
    Ref<NoticeModel> model;
};

TEST_F(NoticeModelTest, ImportantOnesComeFirstThenThoseThatEndSoon) {
    // Level 9 leads; of the two with level 5, the one ending at 100 precedes the one ending at
    // 200.
    Receive({{.id = 1, .level = 5, .endTime = 200}, {.id = 2, .level = 5, .endTime = 100}, {.id = 3, .level = 9}});
    std::vector<int> ids;
    for (const auto& item : model->GetNotices()) ids.push_back(item->notice->id);
    EXPECT_EQ(ids, (std::vector{3, 2, 1}));
}

TEST_F(NoticeModelTest, EachKindOpensByItselfAsOftenAsItShould) {
    struct Case {
        // Answers of CheckForce before reading, after it, a day later, and after a further login.
        Msg::NoticeEjectType kind;
        bool first, afterReading, nextDay, nextLogin;
    };
    int id = 0;
    for (const Case& expected : {Case{NoticeEjectNone, false, false, false, false},
                                 {NoticeEjectFisrt, true, false, false, false},
                                 {NoticeEjectEveryDay, true, false, true, true},
                                 {NoticeEjectLogin, true, false, false, true}}) {
        // A fresh id for each kind keeps the marks of earlier rounds out.
        const Msg::Notice notice{.id = ++id, .eject = expected.kind};
        EXPECT_EQ(model->CheckForce(notice), expected.first) << id;
        model->MarkRead(notice);
        EXPECT_EQ(model->CheckForce(notice), expected.afterReading) << id;
        Clock::Advance(24 * 3600);
        EXPECT_EQ(model->CheckForce(notice), expected.nextDay) << id;
        LogIn();
        EXPECT_EQ(model->CheckForce(notice), expected.nextLogin) << id;
    }
}

TEST_F(NoticeModelTest, ARedPointMarksWhatDoesNotOpenByItself) {
    Receive({{.id = 1, .eject = NoticeEjectFisrt}, {.id = 2}});
    // Notice 1 opens by itself and gets no point; the point found next comes from notice 2.
    EXPECT_FALSE(model->HasRedPoint(*model->GetNotices()[0]));
    EXPECT_TRUE(model->CheckRedPoint());
    model->MarkRead(*model->GetNotices()[1]->notice);
    EXPECT_FALSE(model->CheckRedPoint());
    // Reading notice 2 leaves notice 1 unread, so there is still something to open.
    EXPECT_TRUE(model->CheckAllForce());
}

}  // namespace

#include "gds/Boss.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "social/mail/MailData.h"
#include "tests/support/Post.h"
#include "tests/support/Talk.h"
#include "tests/tour/Tour.h"

TOUR_STOP(Mail) {
    tour.Start();
    JoinAnAlliance(tour);
    tour.Change([](server::Player& player) {
        server::SendSystemMail(player, SystemMailId::GoodsReceived,
                               {"ASH", "Orla", "90", "410", "1", "5000", "2", "800"});
        server::SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, 200}});
        server::SendAllianceMail(player, MailSubType::MailSubtypeAllianceInvite,
                                 server::Alliance::All(player.world)[1].Id(), {"Orla"});
    });
    Post::OpenTab(tour, MailTypeAlliance);
    tour.TakePicture("an invitation");
    tour.Tap("System");
    tour.Wait(1);
    tour.TakePicture("a gift");
    tour.Tap("Mail_cell(Clone)#2");
    tour.Tap("Choose");
    tour.Wait(0.5);
    tour.TakePicture("choosing what to delete");
    tour.Tap("Write");
    tour.Tap("Contacts");
    tour.Wait(1);
    tour.TakePicture("contacts");
    tour.Tap("MailContacts_cell(Clone)#2");
    tour.Type("InputFieldText", "Shall we hunt together tonight?\nBring your lancers 😀");
    tour.TakePicture("a new letter");
    tour.Tap("SendButton");
    tour.Settle();
    tour.Pass(90);
    tour.Tap("Letters");
    tour.Wait(3);
    tour.TakePicture("a thread");
    tour.Tap("bubble#2");
    tour.Tap("Block and report");
    tour.Wait(1);
    tour.TakePicture("the question before blocking");
}

TOUR_STOP(Reports) {
    Post::StartWithArmy(tour);
    Post::March(tour, Msg::MarchType::Battle, Post::Wild(server::Wilds::Monster));
    Post::March(tour, Msg::MarchType::Collect, Post::Wild(server::Wilds::Metal));
    Post::March(tour, Msg::MarchType::Battle, Post::Stranger);
    Post::OpenTab(tour, MailTypeMonster);
    tour.TakePicture("a hunt");
    Post::OpenTab(tour, MailTypeCollection);
    tour.TakePicture("gathering");
    Post::OpenTab(tour, MailTypeBattle);
    tour.TakePicture("a battle");
    tour.Tap("Share");
    tour.Tap("Combat record");
    tour.Wait(1);
    tour.TakePicture("the combat record");
    tour.BackToMainScreen();
    tour.Tap("chat button");
    tour.Tap("ChatBattleReport_cell(Clone)");
    tour.Wait(2);
    tour.Swipe("ReportBody", {0, 300});
    tour.Wait(1);
    tour.TakePicture("a shared battle");

    Post::Report(tour, server::Report::MailSubtypeMassedAttackVictory, Post::RallyOfThree(), 9, 1);
    Post::OpenTab(tour, MailTypeBattle);
    tour.Tap("All troops");
    tour.Wait(1);
    tour.TakePicture("all troops of a rally");
    tour.Tap("BattleReportDetailHero_cell(Clone)");
    tour.Wait(1);
    tour.TakePicture("one of its heroes");
    Post::Report(tour, server::Report::MailSubtypeBattleScoutWin, Post::GuardedCity(27), 9, 1);
    Post::OpenTab(tour, MailTypeBattle);
    tour.TakePicture("scouting");
    tour.Tap("GarrisonBtn");
    tour.Wait(1);
    tour.TakePicture("the guards");
    const int boss = BossManager::Instance()->GetAllDataDict().begin()->first;
    Post::Report(tour, server::Report::ChallengeAssemblyBoss,
                 Msg::BossReport{.BossId = boss,
                                 .LossScore = 90,
                                 .wounded = 30,
                                 .total = 333,
                                 .alive = 303,
                                 .leftHp = 5000,
                                 .lossHp = 1234,
                                 .troops = Post::RallyOfThree().attackerInfo->BattleTroops},
                 19, boss);
    Post::OpenTab(tour, MailTypeMonster);
    tour.TakePicture("a rally against a boss");
}

TOUR_STOP(RareReports) {
    Post::StartWithArmy(tour);
    Post::AttackInVain(tour);
    Post::OpenTab(tour, MailTypeBattle);
    tour.TakePicture("too few troops");
    Post::March(tour, Msg::MarchType::Scout, Post::Stranger);
    Post::OpenTab(tour, MailTypeBattle);
    tour.Tap("Share");
    tour.BackToMainScreen();
    tour.Tap("chat button");
    tour.Tap("ChatShareCoordinate_cell(Clone)");
    tour.Wait(1.5);
    tour.TakePicture("a shared scouting");
    Post::KillBoss(tour);
    Post::OpenTab(tour, MailTypeMonster);
    tour.TakePicture("a boss has fallen");
}

TOUR_STOP(MailInArabic) {
    Post::StartWithArmy(tour);
    for (const auto type : {Msg::MarchType::Scout, Msg::MarchType::Battle}) Post::March(tour, type, Post::Stranger);
    tour.Change([](server::Player& player) {
        server::SendSystemMail(player, SystemMailId::GoodsReceived,
                               {"ASH", "Orla", "90", "410", "1", "5000", "2", "800"});
    });
    tour.Wait(2);
    tour.BackToMainScreen();  // closes the feast of the first raid
    for (const char* button : {"portrait", "Settings", "Language", "العربية", "Save"}) tour.Tap(button);
    tour.Wait(1);
    Post::OpenTab(tour, MailTypeSystem);
    tour.TakePicture("a system mail");
    Post::OpenTab(tour, MailTypeBattle);
    tour.TakePicture("a battle");
    tour.Tap("ShareButton");
    NeighbourSays(tour, {{1, "من جائع؟ سؤال خاطئ. من ليس جائعًا؟"}, CallToArms(6, 1)});
    tour.BackToMainScreen();
    tour.Tap("chat button");
    tour.Wait(1);
    tour.TakePicture("the chat");
}

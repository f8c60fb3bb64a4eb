#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/render/SpriteRenderer.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/DrawCardGroupItem.h"
#include "hero/recruit/DrawCardResultEffect.h"
#include "hero/recruit/GachaModel.h"
#include "hero/recruit/GachaResaultListUi.h"
#include "hero/recruit/GachaResultItem.h"
#include "hero/recruit/rescue/RescueTouchMove.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/DropType.h"
#include "rules/ItemId.h"
#include "rules/RecruitRules.h"
#include "server/city/Bag.h"
#include "server/events/activities/Activities.h"
#include "server/hero/Heroes.h"
#include "tests/support/Belongings.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHero = 2, kItem = 5;
constexpr int kLysa = 20010;  // the hero who always comes with the first call
constexpr int kFirstGoldenCalls = 2;

class RecruitTest : public GameTest {
protected:
    RecruitTest() {
        GiveFullCity();
        Start();
    }
    static Ref<HeroModel> Calls() { return Model<HeroModel>(); }
    static int Ticket() { return ServerConfigManager::Instance()->GetGashaponNormalItemId(); }

    void OpenPools() {
        constexpr int kHall = 11;
        TapPlot(kHall);
        if (TopWindow() != UIName::UI_Gacha) Tap("Call heroes");
        WaitForWindow(UIName::UI_Gacha);
    }
    void TapTwice(const char* button) {
        const Vector2 point(Find(button)->Position());
        Tap(point);
        Tap(point);
    }
    // The gate opens only if a hero comes through it.
    void SkipGate() {
        WaitUntil([&] { return Sees("Skip") || Sees("heroName") || Sees("Confirm"); }, "the gate, or the results");
        if (Sees("Skip")) Tap("Skip");
    }
    // Greets all heroes who step forward, until the results can be confirmed.
    int GreetHeroes() {
        for (int heroes = 0;; ++heroes) {
            WaitUntil([&] { return Sees("heroName") || Sees("Confirm"); }, "a hero, or the results");
            if (!Sees("heroName")) return heroes;
            Tap("heroName");
            Wait(1.2);
        }
    }
    static Ref<Msg::UpdateItemData> Answer(std::initializer_list<int> ids) {
        const auto answer = MakeRef<Msg::UpdateItemData>();
        for (const int id : ids)
            answer->items.push_back(MakeRef<Msg::ItemData>(
                Msg::ItemData{.type = id == ItemId::HeroExp100 ? kItem : kHero, .id = id, .count = 1}));
        return answer;
    }
    void EmptyTheBag() {
        Change([](server::Player& player) {
            player.Get<Msg::BagList>().bagInfo.clear();
            player.Push(player.Get<Msg::BagList>());
        });
    }
    Msg::UpdateItemData Call(int pool, int count, bool isFree = false) {
        return Ask<Msg::UpdateItemData>(RouteName::RecruitHero,
                                        Msg::RecruitHero{.type = pool, .count = count, .free = isFree});
    }
    // Each of the first golden calls brings a new hero, who would step forward. One of them is free.
    void MakeFirstGoldenCalls() {
        Call(GachaModel::Golden, 1, true);
        GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), kFirstGoldenCalls - 1);
        Call(GachaModel::Golden, kFirstGoldenCalls - 1);
    }
};

TEST_F(RecruitTest, AFreeCallComesAgainAfterAWhile) {
    EXPECT_EQ(Calls()->StoredCommon(), 1);
    EXPECT_EQ(HeroModel::GetNormalFreeGudeId(), kLysa);
    const auto first = Call(GachaModel::Common, 1, true);
    ASSERT_EQ(first.items.size(), 1);
    EXPECT_EQ(first.items[0]->id, kLysa);
    EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kLysa));
    EXPECT_EQ(Calls()->StoredCommon(), 0);
    GiveItem(Ticket(), 10);
    OpenPools();
    EXPECT_EQ(TextOf("OneCostText"), "1");
    EXPECT_TRUE(Sees("MoreButton"));
    EXPECT_GT(Call(GachaModel::Common, 1, true).errorCode, 0);

    const int today = Calls()->GetGaChaNorCount();
    Pass(static_cast<double>(Calls()->GetGaChaLastTime(GachaModel::Common)) + 1);
    Wait(2);
    EXPECT_EQ(TextOf("OneCostText"), "Free") << "the server says so by itself";
    EXPECT_TRUE(Sees("MoreButton")) << "which takes tickets";
    EXPECT_EQ(Calls()->GetGaChaNorCount(), today);
}

TEST_F(RecruitTest, AnOpenWindowOffersTheFreeCallsOfTheNewDay) {
    while (Calls()->GetGaChaNorCount() > 0) {
        Pass(static_cast<double>(Calls()->GetGaChaLastTime(GachaModel::Common)) + 2);
        ASSERT_EQ(Call(GachaModel::Common, 1, true).errorCode, 0);
    }
    OpenPools();
    EXPECT_EQ(TextOf("CdText"), Word("UI.OutOfTimes"));
    PassUntilHour(1);
    EXPECT_EQ(TextOf("CdText"), Word("UI.FreeGetHero", {5}));
    EXPECT_EQ(TextOf("OneCostText"), "Free");
}

TEST_F(RecruitTest, AfterAFreeGoldenCallTheServersWaitCounts) {
    OpenPools();
    Tap("OneButton#2");
    GreetHeroes();
    EXPECT_NEAR(Calls()->GetGaChaLastTime(GachaModel::Golden), ServerConfigManager::Instance()->GetGashaponGoldCD(),
                60);
}

TEST_F(RecruitTest, ACallThatIsRefusedCostsNothing) {
    GiveRiches();
    OpenPools();
    Tap("OneButton#2");
    GreetHeroes();
    Tap("Confirm");
    EmptyTheBag();
    const int money = Model<ResourceModel>()->GameMoney;
    RefuseNext(RouteName::RecruitHero, 1);
    AllowError("error code");
    Tap("OneButton#2");
    Tap("Confirm");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::RecruitHero), 2);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money);
}

TEST_F(RecruitTest, OtherCallsCostTicketsOrDiamonds) {
    const auto config = ServerConfigManager::Instance();
    EmptyTheBag();
    EXPECT_GT(Call(GachaModel::Common, 1).errorCode, 0);
    EXPECT_GT(Call(GachaModel::Golden, 11).errorCode, 0);
    EXPECT_GT(Call(GachaModel::Golden, -1).errorCode, 0);
    EXPECT_GT(Call(7, 1).errorCode, 0);

    GiveItem(config->GetGashaponNormalItemId(), 12);
    EXPECT_EQ(Call(GachaModel::Common, 10).items.size(), 10);
    EXPECT_EQ(Held(Ticket()), 2);

    Change(
        [&](server::Player& player) { player.Get<Msg::ResourceInfo>().money = config->GetGashaponCostDiamond() * 10; });
    const auto ten = Call(GachaModel::Golden, 10);
    EXPECT_EQ(ten.items.size(), 10);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 0);
    EmptyTheBag();  // there may have been a ticket among the ten
    EXPECT_GT(Call(GachaModel::Golden, 1).errorCode, 0);
}

TEST_F(RecruitTest, TheFirstGoldenCallsBringNewHeroes) {
    GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), kFirstGoldenCalls);
    for (int i = 0; i < kFirstGoldenCalls; ++i) {
        const auto before = Model<HeroModel>()->GetOwnHeroDatas();
        const auto answer = Call(GachaModel::Golden, 1);
        ASSERT_FALSE(answer.items.empty());
        EXPECT_EQ(answer.items[0]->type, kHero);
        EXPECT_FALSE(before.Contains(answer.items[0]->id)) << answer.items[0]->id;
        Wait(0.5);
    }
}

TEST_F(RecruitTest, AFamousHeroNeverLetsWaitLongerThanPromised) {
    const auto config = ServerConfigManager::Instance();
    GiveItem(config->GetGashaponGoldItemId(), 200);
    int since = 0;
    for (int round = 0; round < 20; ++round) {
        for (const auto& thing : Call(GachaModel::Golden, 10).items) {
            ++since;
            EXPECT_LE(since, config->GetRecruitmentGuarantee());
            const auto hero = thing->type == kHero ? HeroNewManager::Instance()->GetDataByID(thing->id) : nullptr;
            if (hero && hero->GetQuality() >= 4) since = 0;
        }
    }
    Pass(86400);
    EXPECT_EQ(Calls()->GoldRecruitCount(), config->GetRecruitmentGuarantee() - since) << "also on the next day";
}

// Some results get a scene of their own: famous heroes every time, other heroes only when they are new.
TEST_F(RecruitTest, NewHeroesStepForwardOnce) {
    constexpr int kRare = 20007, kOther = 20010, kFamous = 20002;
    const auto answer = Answer({ItemId::HeroExp100, kOther, kOther, kFamous, kRare, kFamous})->items;
    Model<GachaModel>()->SetHadHeroDatas();
    const auto ordered = Model<GachaModel>()->GetReultGroupList(answer);
    std::vector<int> shown;
    for (int i = 0; i < Calls()->GetResultInfoCount(); ++i)
        shown.push_back(Calls()->GetResultInfoByIndex(i)->ResultData->id);
    EXPECT_EQ(shown, (std::vector<int>{kOther, kFamous, kFamous})) << "as the answer has them";
    EXPECT_EQ(ordered.front()->ResultData->id, kFamous);
    EXPECT_EQ(Model<GachaModel>()->datasForResult.at(2).size(), 2);
}

TEST_F(RecruitTest, ANewHeroCallsOnlyOnceHoweverLongTheWindowStaysOpen) {
    OpenPools();
    Tap("OneButton");
    WaitUntil([&] { return Sees("heroName"); }, "a hero");
    int calls = 0;
    bool wasHeard = false;
    for (int i = 0; i < 400; ++i) {
        Wait(0.1);
        const bool isHeard = !!AudioManager::GetSoundPlayLogicByName("voice_cool");
        if (isHeard && !wasHeard) ++calls;
        wasHeard = isHeard;
    }
    EXPECT_EQ(calls, 1);
}

TEST_F(RecruitTest, OneCallAndTenArePaidOnceHoweverOftenTheyAreTapped) {
    EmptyTheBag();
    GiveItem(Ticket(), 25);
    OpenPools();
    DelayServer(0.2);
    TapTwice("OneButton");
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_Gacha) << "the key does not end a call";
    EXPECT_EQ(GreetHeroes(), 1);
    EXPECT_EQ(CountSent(RouteName::RecruitHero), 1);
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(int64_t{Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower},
                                                         PlayerPreferenceData::UserPower),
              0)
        << "the results have been shown already";

    TapTwice("Call 10 times");
    EXPECT_EQ(Held(Ticket()), 15);
    SkipGate();
    GreetHeroes();
    EXPECT_EQ(CountSent(RouteName::RecruitHero), 2);
    WaitFor("itemName#10");
    Tap("itemIcon");
    WaitForWindow(UIName::UI_ItemTips);
    Back();
    Tap("Confirm");
    BackToMainScreen();
}

TEST_F(RecruitTest, TheLightOfALegendDoesNotShineOnTheNextCall) {
    constexpr int kLegend = 20001;
    GiveItem(Ticket(), 10);
    OpenPools();
    Tap("OneButton");
    GreetHeroes();
    const auto stage = SceneObject::FindComponent<DrawCardResultEffect>();
    const auto light = stage->Owner().FindInside("legendLight");
    stage->Announce(Answer({kLegend})->items);
    EXPECT_TRUE(light->IsActive());
    DelayServer(1);
    Tap("OneButton");
    EXPECT_FALSE(light->IsActive());
}

TEST_F(RecruitTest, TheBackKeyLeavesNeitherThePoolsNorACallNorItsResults) {
    OpenPools();
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_Gacha);
    Tap("OneButton");
    WaitUntil([&] { return CountSent(RouteName::RecruitHero) == 1; }, "the call");
    Press("Escape");
    EXPECT_EQ(GreetHeroes(), 1);
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_Gacha);
    BackToMainScreen();
}

TEST_F(RecruitTest, AllHeroesOfASmallCallStepForward) {
    Call(GachaModel::Common, 1, true);
    EmptyTheBag();
    GiveItem(Ticket(), 3);
    OpenPools();
    Tap("Call 3 times");
    SkipGate();
    const int greeted = GreetHeroes();
    EXPECT_EQ(greeted, Calls()->GetResultInfoCount());
    if (greeted < 3) EXPECT_TRUE(Sees(fmt::format("itemCount#{}", 3 - greeted)));
}

TEST_F(RecruitTest, ARefusedOrLostCallLeadsBackToThePools) {
    OpenPools();
    ExpectError("error code");
    RefuseNext(RouteName::RecruitHero, 1);
    Tap("OneButton");
    Wait(3);
    EXPECT_TRUE(Sees("OneButton"));
    DelayServer(12);
    Tap("OneButton");
    Wait(10.5);
    EXPECT_FALSE(SceneObject::Find("DrawCardNode"));
    Wait(1);
    EXPECT_TRUE(SceneObject::Find("DrawCardNode"));
}

TEST_F(RecruitTest, TheSecondDaysGiftWaitsForItsTimeAndEndsWithAStory) {
    Tap("SecHeroNew");
    Tap("Skills/Skills#2");
    WaitForWindow(UIName::UI_HeroSkill_tips);
    Back();
    Tap("BtnObj");
    EXPECT_EQ(CountSent(RouteName::GetSecondDayLoginReward), 0);
    Pass(static_cast<double>(Model<HeroModel>()->SecDayReardInfo()->lefttime) + 1);
    Tap("duty");
    WaitForWindow(UIName::UI_AttributeDesc_tips);
    Back();
    Tap("BtnObj");
    WaitForWindow(UIName::UI_ExpeditionPlot);
    EXPECT_TRUE(Calls()->SecDayReardInfo()->got);
}

TEST_F(RecruitTest, TheSkyIsSearchedBeforeTheCallGoesOut) {
    OpenPools();
    Tap("rescueToggle");
    Tap("OneButton");
    const auto sky = SceneObject::FindComponent<RescueTouchMove>();
    int found = 0;
    sky->SetFtueCB([&] { ++found; });
    Wait(2);
    EXPECT_EQ(found, 1);
    EXPECT_TRUE(SceneObject::Find("bgTxt"));
    Drag(Vector2(300, 300), Vector2(600, 300), /*seconds=*/3);
    EXPECT_GT(sky->bg->Angles().y, 5);

    // Another sky may take so slow a finger for one that rests.
    sky->blockSize = 5;
    Wait(1);
    const float before = sky->bg->Angles().y;
    Drag(Vector2(300, 300), Vector2(600, 300), /*seconds=*/3);
    EXPECT_LT(sky->bg->Angles().y, before + 2);
    Drag(Vector2(300, 300), Vector2(600, 300), /*seconds=*/0.3);
    EXPECT_GT(sky->bg->Angles().y, before + 5);
    TapTwice("rescue");
    EXPECT_EQ(CountSent(RouteName::RecruitHero), 0);
    EXPECT_EQ(GreetHeroes(), 1);
    EXPECT_EQ(CountSent(RouteName::RecruitHero), 1);
    EXPECT_FALSE(sky);
}

TEST_F(RecruitTest, APlayerWhoTurnsBackFromTheSkyKeepsTheTicket) {
    Call(GachaModel::Common, 1, /*isFree=*/true);
    EmptyTheBag();
    GiveItem(Ticket(), 3);
    OpenPools();
    Tap("rescueToggle");
    Tap("OneButton");
    WaitFor("rescue");
    Tap("resource");  // the window that this opens shows the back button again
    Wait(1);
    BackToMainScreen();
    EXPECT_EQ(Held(Ticket()), 3);
}

TEST_F(RecruitTest, TwoHeroesAmongFiveLeaveTheMiddleToAnItem) {
    OpenPools();
    Tap("OneButton");
    WaitFor("Skip");
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect,
                                   Answer({ItemId::HeroExp100, kLysa, 20002, ItemId::HeroExp100, ItemId::HeroExp100}));
    Wait(1.15);
    const auto stage = SceneObject::FindComponent<DrawCardResultEffect>();
    const auto idIn = [&](int slot) { return stage->GetResultIn(slot)->ResultData->id; };
    EXPECT_EQ(idIn(2), ItemId::HeroExp100);
    EXPECT_TRUE(idIn(0) == kLysa || idIn(3) == kLysa);
    EXPECT_TRUE(idIn(1) == 20002 || idIn(4) == 20002);

    const auto card = stage->Owner().GetComponentInChildren<GachaResultItem>();
    card->Init3DData(*stage->GetResultIn(2));
    EXPECT_TRUE(card->GetComponentInChildren<SpriteRenderer>()->sprite);
}

TEST_F(RecruitTest, ATapOnWhatOneCallHasBroughtExplainsIt) {
    OpenPools();
    Tap("OneButton");
    WaitFor("Skip");
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect, Answer({ItemId::HeroExp100}));
    WaitFor("itemCount");
    Wait(1);  // taps that should hurry the result have no effect
    const Vector2 card(Find("itemCount")->Position());
    Tap(card);
    WaitForWindow(UIName::UI_ItemTips);
    Wait(0.5);
    Tap(card);
    Wait(0.5);
    EXPECT_EQ(TopWindow(), UIName::UI_Gacha);
}

TEST_F(RecruitTest, TheListCanGrowFromHeroToHero) {
    OpenPools();
    const auto list = UIManager::GetCurrentUI()->Owner().FindInside("MoreResults")->GetComponent<GachaResaultListUi>();
    list->InitUiData(*Answer({20005, 20002, kLysa, ItemId::HeroExp100, ItemId::HeroExp100, ItemId::HeroExp100}));
    const auto cards = list->GetComponentInChildren<LoopScrollRect>();
    FillCells(cards, Model<GachaModel>()->datasForResult.at(0));
    for (const size_t shown : {2, 3, 6, 6}) {
        list->ShowNewHero();
        EXPECT_EQ(cards->GetCurDataList().size(), shown);
    }
}

TEST_F(RecruitTest, ThePreviewListsEachCardOnceAndTheBestFirst) {
    OpenPools();
    Tap("who#2");
    WaitForWindow(UIName::UI_GachaPackage);
    const auto cards = Model<GachaModel>()->GetItemeCards();
    EXPECT_EQ(cards.front()->GetQuality(), 5);
    std::set<int> ids;
    for (const auto& card : cards) EXPECT_TRUE(ids.insert(card->GetId()).second);

    const auto cell =
        AssetManager::Instance()->LoadPrefab("DrawCardPreviewHero_cell")->Instantiate(UIManager::GetMenuRoot());
    cell->GetComponent<BaseItemData>()->ChangeData(0, {});
    EXPECT_EQ(cell->GetComponentInChildren<Text>()->GetText(), Word(cards.front()->GetDes()));
}

TEST_F(RecruitTest, ThePreviewShowsTheChancesWithWhichTheServerDraws) {
    OpenPools();
    constexpr int kCalls = 40'000, kEpic = 4;
    const int drops = RecruitRules::DropsAt(ServerConfigManager::Instance()->GetGashaponGoldlDropGroup(),
                                            Model<BuildingInfoModel>()->GetShipLevel());
    int epic = 0;
    for (int i = 0; i < kCalls; ++i) {
        const auto thing = server::Bag::Draw(drops);
        const auto hero = thing.type == ObjectTypeHero ? HeroNewManager::Instance()->GetDataByID(thing.id) : nullptr;
        epic += hero && hero->GetQuality() == kEpic;
    }
    const double shown = Model<GachaModel>()->ChanceOfHero(GachaModel::Golden, kEpic);
    EXPECT_NEAR(shown, epic / double{kCalls}, 0.01);

    Tap("who#2");
    WaitForWindow(UIName::UI_GachaPackage);
    EXPECT_NE(Find("heroChances")->GetComponent<Text>()->GetText().find(GachaModel::ChanceText(shown)),
              std::string::npos);
    double sum = 0;
    for (const auto& card : Model<GachaModel>()->GetItemeCards()) sum += Model<GachaModel>()->ChanceOf(card);
    EXPECT_NEAR(sum, 1, 1e-9);
}

TEST_F(RecruitTest, HeroesWithAllStarsDoNotAnswerAnyMore) {
    MakeFirstGoldenCalls();
    const int shards = HeroNewManager::Instance()->GetDataByID(kLysa)->GetHeroFragment();
    Change([](server::Player& player) {
        if (!server::Heroes(player).Has(kLysa)) server::Heroes(player).Join(kLysa);
        server::Heroes(player).Get(kLysa).star = ServerConfigManager::Instance()->GetHeroStarMax();
    });
    Restart();
    GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), 2'000);
    for (int calls = 0; calls < 2'000; calls += 10)
        for (const auto& thing : Call(GachaModel::Golden, 10).items)
            EXPECT_TRUE(thing->id != kLysa && thing->id != shards);

    OpenPools();
    Tap("who#2");
    WaitForWindow(UIName::UI_GachaPackage);
    double sum = 0;
    for (const auto& card : Model<GachaModel>()->GetItemeCards()) {
        EXPECT_NE(card->GetId(), shards);
        sum += Model<GachaModel>()->ChanceOf(card);
    }
    EXPECT_NEAR(sum, 1, 1e-9);
}

TEST_F(RecruitTest, CallsBringTheRelicsThatTheBestHeroesLack) {
    constexpr int kCharm = 6'301'506, kScope = 6'301'505, kMany = 10'000, kBehindTheGate = 16;
    GiveShipLevel(30);
    MakeFirstGoldenCalls();
    Change([](server::Player& player) {
        for (const auto& hero : player.Get<Msg::HeroInfo>().heros) hero->qualityLevel = kBehindTheGate;
    });
    GiveItem(kCharm, kMany);
    Restart();
    GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), 1'000);
    int scopes = 0;
    for (int calls = 0; calls < 1'000; calls += 10)
        for (const auto& thing : Call(GachaModel::Golden, 10).items) {
            EXPECT_NE(thing->id, kCharm);
            scopes += thing->id == kScope;
        }
    EXPECT_GT(scopes, 0);

    OpenPools();
    Tap("who#2");
    WaitForWindow(UIName::UI_GachaPackage);
    for (const auto& card : Model<GachaModel>()->GetItemeCards()) EXPECT_NE(card->GetId(), kCharm);
}

// Once nobody is left who could answer, calls bring supplies. They promise no hero, and diamonds can't buy them.
TEST_F(RecruitTest, CallsWithoutHeroesAreSupplyCalls) {
    EXPECT_EQ(BagModel::GetItemTipsDesc(ItemId::Ticket), "Calls a hero. May also bring shards or supplies.");
    for (const int pool : {GachaModel::Common, GachaModel::Golden}) Call(pool, 1, true);
    const auto complete = [this](int but) {
        Change([=](server::Player& player) {
            for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
                if (!row->GetIsPlayer()) continue;
                if (!server::Heroes(player).Has(id)) server::Heroes(player).Join(id);
                server::Heroes(player).Get(id).star =
                    id == but ? 1 : ServerConfigManager::Instance()->GetHeroStarMax();
            }
            player.Push(player.Get<Msg::HeroInfo>());
        });
    };
    constexpr int kMaren = 20001, kMost = 20;
    complete(kMaren);
    EmptyTheBag();
    GiveRiches();
    EmptyTheBag();
    OpenPools();
    EXPECT_EQ(TextOf("title#1"), "Supply call");
    EXPECT_EQ(TextOf("title#2"), "Golden call");
    EXPECT_TRUE(Sees("Still answering: Maren Voss"));
    EXPECT_NE(TextOf("LastTimesForHero"), "");
    BackToMainScreen();

    EXPECT_EQ(BagModel::GetItemTipsDesc(ItemId::GoldenTicket),
              "Calls a rare hero. May also bring shards or fine supplies.");
    complete(0);
    OpenPools();
    EXPECT_EQ(BagModel::GetItemTipsDesc(ItemId::GoldenTicket),
              "Brings fine supplies: the heroes who hear you have all their stars.");
    EXPECT_EQ(TextOf("title#2"), "Golden supply call");
    EXPECT_EQ(TextOf("LastTimesForHero"), "");
    Tap("OneButton#2");
    WaitFor("You have no calls left.");
    Tap("ShopButton");
    WaitFor("Name plate");
    EXPECT_FALSE(Sees("Golden call")) << "it isn't for sale";
    Back();
    EXPECT_GT(Call(GachaModel::Golden, 1).errorCode, 0) << "without tickets";
    EXPECT_GT(Ask(RouteName::BuyItem, Msg::BuyItem{.id = ItemId::GoldenTicket, .count = 1}).errorCode, 0);
    GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), 2 * kMost);
    for (int calls = 0; calls < 2 * kMost; calls += 10)
        for (const auto& thing : Call(GachaModel::Golden, 10).items) EXPECT_EQ(thing->type, kItem);
    complete(kMaren);
    GiveItem(ServerConfigManager::Instance()->GetGashaponGoldItemId(), 1);
    EXPECT_EQ(Call(GachaModel::Golden, 1).items.at(0)->id, kMaren) << "the promise has waited";
}

TEST_F(RecruitTest, TheShopWaitsWhileAPriceIsAskedAndTheLastPriceIsRemembered) {
    MakeFirstGoldenCalls();
    EmptyTheBag();
    GiveRiches();
    OpenPools();
    const auto shop = Find("ShopButton")->GetComponent<Button>();
    Tap("OneButton#2");
    EXPECT_FALSE(shop->IsInteractable());
    Tap("costGroup");
    SkipGate();
    GreetHeroes();
    Tap("ShopButton");
    WaitFor("Golden call");
    Back();
    Tap("Confirm");
    const auto pool = Find("OneButton#2")->GetComponentInParents<DrawCardGroupItem>();
    EXPECT_EQ(pool->Owner().FindInside("AgainMoney")->GetComponent<Text>()->GetText(), TextOf("OneCostText#2"));
}

TEST_F(RecruitTest, TapsThatHurryTheResultDoNotPayForAnotherCall) {
    MakeFirstGoldenCalls();
    EmptyTheBag();
    GiveRiches();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    OpenPools();
    const int before = CountSent(RouteName::RecruitHero);
    Tap("OneButton#2");
    const Vector2 again(1000, 80);  // the result will show the button there
    const auto isOver = [this] { return Sees("sure") && TopWindow() == UIName::UI_Gacha; };
    for (int taps = 0; taps < 60 && !isOver(); ++taps) Tap(again), Wait(0.3);
    ASSERT_TRUE(isOver());
    Tap(again);
    Wait(2);
    EXPECT_EQ(CountSent(RouteName::RecruitHero), before + 1);
    Tap(again);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::RecruitHero), before + 2);
}

TEST_F(RecruitTest, ASkinThatACallBringsLeadsToTheTitan) {
    GiveBuilding(8, BuildType::Assembly);
    Pass(21 * 86400);  // until the third week of the season
    Restart();
    Wait(2);
    BackToMainScreen();
    for (const int pool : {GachaModel::Common, GachaModel::Golden}) Call(pool, 1, true);
    GiveItem(Ticket(), 100);
    constexpr int kEmberPlating = 13, kCallsBefore = 390;
    Change([](server::Player& player) {
        server::Participation::In(player, kEmberPlating).info.cuRewardCount = kCallsBefore;
    });
    OpenPools();
    for (int round = 0; round < 2; ++round) {
        Tap("Call 10 times");
        WaitUntil([&] { return Sees("heroName") || Sees("Confirm") || Sees("normalGroup"); }, "the results");
        while (Sees("heroName")) {
            Tap("heroName");
            Wait(0.5);
            WaitUntil([&] { return Sees("heroName") || Sees("Confirm") || Sees("normalGroup"); }, "what follows");
        }
        if (Held(ItemId::EmberSkin) > 0) break;
        Tap("Confirm");
    }
    Tap("normalGroup");
    WaitForWindow(UIName::UI_TitanInfo);
    WaitFor("Activate");
}

}  // namespace

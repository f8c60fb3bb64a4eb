#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "engine/content/Assets.h"
#include "engine/render/MeshRenderer.h"
#include "gds/FightSkill.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroLevel.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/roster/growth/ExpsItem.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "rules/HeroValues.h"
#include "rules/ItemId.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "tests/hero/roster/HeroGame.h"
#include "ui/windows/UIManager.h"

namespace {

using HeroTest = HeroGame;

TEST_F(HeroTest, TheListHoldsHeroesWhoCanJoinThenOwnHeroesThenTheOthers) {
    GiveItem(Own(kMaren)->gdsHero->GetHeroFragment() - kMaren + kEdo, 10);  // all that Edo asks for
    Heroes()->GetViewListHeroDatasByDuty(0);
    std::vector<int> up;
    for (const auto& hero : Heroes()->HeroDatasUp()) up.push_back(hero->heroId);
    EXPECT_EQ(up, (std::vector<int>{kEdo, kMaren, kJoric, kWenna}));
    EXPECT_EQ(Heroes()->HeroDatasLow().size(), 21);
    EXPECT_EQ(Heroes()->GetHeroBeside(kEdo, -1)->heroId, kWenna) << "the list has no end";
    EXPECT_EQ(Heroes()->GetHeroBeside(kWenna, 1)->heroId, kEdo);

    bool hasCome = false;
    Heroes()->CallHero(kEdo, [&] { hasCome = true; });
    WaitUntil([&] { return hasCome; }, "the answer");
    EXPECT_TRUE(Own(kEdo)->IsHaveHero);
    EXPECT_EQ(Own(kEdo)->level, 1);
    EXPECT_GT(Ask(RouteName::HeroCompose, Msg::HeroCompose{.heroId = kEdo}).errorCode, 0)
        << "the hero has joined already";
}

TEST_F(HeroTest, AHeroWhoJoinsLateIsAsGoodAsTheFifthBest) {
    constexpr int kShardsOfEdo = 5007016;
    constexpr std::tuple<int, int, int> kOthers[] = {{kMaren, 9, 50}, {20002, 3, 20},  {20003, 7, 38},
                                                     {20004, 7, 40},  {kJoric, 8, 41}, {kWenna, 8, 42}};
    for (const auto& [id, quality, level] : kOthers) {
        GiveHero(id, level);
        ChangeHero(id, [quality](Msg::Hero& hero) { hero.qualityLevel = quality; });
    }
    GiveItem(kShardsOfEdo, 10);
    Heroes()->CallHero(kEdo, {});
    WaitUntil([] { return bool(Own(kEdo)); }, "Edo");
    Settle();
    EXPECT_EQ(Own(kEdo)->level, 38);
    EXPECT_EQ(Own(kEdo)->qulityLevel, 7);
}

TEST_F(HeroTest, InTheFirstDaysANewcomerFitsIntoTheTeam) {
    constexpr std::tuple<int, int, int> kTeam[] = {{kMaren, 4, 25}, {kJoric, 4, 21}, {kWenna, 2, 15}};
    for (const auto& [id, quality, level] : kTeam) {
        GiveHero(id, level);
        ChangeHero(id, [quality](Msg::Hero& hero) { hero.qualityLevel = quality; });
    }
    Change([](server::Player& player) { server::Heroes(player).Join(kEdo); });
    Settle();
    EXPECT_EQ(Own(kEdo)->level, 15);
    EXPECT_EQ(Own(kEdo)->qulityLevel, 2);
}

TEST_F(HeroTest, OnTheFirstEveningEverybodyKeepsUpWithTheTeam) {
    constexpr int kLysa = 20010, kBest[] = {kMaren, kJoric, kWenna};
    GiveHero(kLysa);
    for (const int id : kBest) GiveHero(id, 9);
    Change([](server::Player& player) { server::RefreshTasks(player); });
    GiveHero(kEdo, 1);
    Change([](server::Player& player) { server::RefreshTasks(player); });
    Settle();
    for (const int id : {kLysa, kEdo}) EXPECT_EQ(Own(id)->level, 8);
    for (const int id : kBest) EXPECT_EQ(Own(id)->level, 9);
}

TEST_F(HeroTest, NobodyStaysFarBehindTheTeam) {
    constexpr int kTeam[] = {kMaren, 20002, kJoric}, kGloves = 103;
    GiveHero(20003, 60);  // a level that others reach later
    ChangeHero(kWenna, [](Msg::Hero& hero) { hero.equipments.at(2) = kGloves; });
    for (const int quality : {4, 8}) {
        for (const int id : kTeam) {
            GiveHero(id, 42);
            ChangeHero(id, [quality](Msg::Hero& hero) { hero.qualityLevel = quality; });
        }
        Change([](server::Player& player) { server::RefreshTasks(player); });
        Settle();
        EXPECT_EQ(Own(kWenna)->qulityLevel, quality - 3);
    }
    EXPECT_EQ(Own(kWenna)->level,
              HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(kWenna, 4))->GetHeroLevelMax());
    EXPECT_EQ(Own(kWenna)->GetEquipmentid(2), 0);
    EXPECT_EQ(Model<BagModel>()->GetBagInfoForId(6300000 + kGloves)->count, 1) << "taken off, not lost";
    EXPECT_EQ(Own(20003)->level, 60);
    EXPECT_EQ(Own(kMaren)->qulityLevel, 8);
}

TEST_F(HeroTest, OwnHeroesAndTheOthersCountAsOneList) {
    Heroes()->GetViewListHeroDatasByDuty(0);
    const auto first = Heroes()->HeroDatasLow().front();
    EXPECT_EQ(Heroes()->GetDutyHeroDataByIndex(3), first);
    EXPECT_EQ(Heroes()->GetHeroIndexFromId(*first), 3);
    EXPECT_EQ(Heroes()->GetHeroIdForIndex(2), kWenna);
    EXPECT_EQ(Heroes()->GetHeroIdForIndex(3), 20002) << "the others by their numbers";
    EXPECT_FALSE(Heroes()->GetUnownHeroDataForId(kWenna));
    Heroes()->UpStarOwnHero(kWenna);
    EXPECT_EQ(Own(kWenna)->star, 2);
}

TEST_F(HeroTest, TheWindowOfASkillNamesItAndItsNextLevel) {
    const auto skill = FightSkillManager::Instance()->GetDataByID(Own(kMaren)->skills.at(0));
    UIManager::OpenMenuUI("HeroSkillLevel_win", {skill, 0, Own(kMaren)});
    WaitForWindow("HeroSkillLevel_win");
    EXPECT_EQ(Sees("nextObj"), skill->GetNextId() > 0);
    EXPECT_EQ(Sees("topLevelObj"), skill->GetNextId() < 1);
}

TEST_F(HeroTest, ExperienceRaisesAHerosLevelUpToThatOfTheQuality) {
    GiveItem(ItemId::HeroExp100, 10);
    const int toSecond = HeroLevelManager::Instance()->GetDataByID(2)->GetNeedExp();
    EXPECT_EQ(Teach(kMaren, ItemId::HeroExp100, 1), 0);
    EXPECT_EQ(Own(kMaren)->level, 2);
    EXPECT_EQ(Own(kMaren)->exp, 100 - toSecond);
    EXPECT_GT(Teach(kMaren, ItemId::HeroExp100, 1000), 0) << "the player does not have so many";
    EXPECT_GT(Teach(kMaren, ItemId::HeroExp100, -1), 0);
    EXPECT_GT(Teach(kMaren, ItemId::Metal, 1), 0) << "heroes don't learn from that";

    GiveItem(ItemId::HeroExp10K, 10);
    EXPECT_EQ(Teach(kMaren, ItemId::HeroExp10K, 10), 0);
    EXPECT_EQ(Own(kMaren)->level, Own(kMaren)->GetMaxLevel());
    EXPECT_GT(Teach(kMaren, ItemId::HeroExp100, 1), 0) << "nothing is wasted on a hero who can not learn more";
}

TEST(ExpsItemTest, AsManyNotesAsNeededAndNoMore) {
    struct Case {
        const char* what;
        std::vector<ExpsItem> held;  // item, experience, how many
        int64_t experience;
        std::vector<int> chosen;
    };
    for (const Case& test : std::vector<Case>{
             {"one is too much, but there is none smaller", {{1, 1000, 5}}, 300, {1}},
             {"a large one makes the small one needless", {{1, 10, 1}, {2, 1000, 5}}, 500, {0, 1}},
             {"only as many go back as were taken", {{1, 10, 2}, {2, 100, 1}, {3, 1000, 1}}, 125, {0, 0, 1}},
             {"the small ones are enough", {{1, 100, 10}, {2, 500, 10}}, 250, {3, 0}},
             {"there are too few", {{1, 100, 2}}, 5000, {2}},
             {"nothing is needed", {{1, 100, 2}}, -40, {0}},
         }) {
        std::vector<int> chosen;
        for (const ExpsItem& item : ExpsItem::Choose(test.held, test.experience))
            chosen.push_back(item.AddExpNeedCount);
        EXPECT_EQ(chosen, test.chosen) << test.what;
    }
}

TEST_F(HeroTest, ShardsBringAHerosNextStar) {
    const int need = HeroModel::GetShardNeed(*Own(kJoric));
    const int shard = Own(kJoric)->gdsHero->GetHeroFragment(), common = ItemId::ShardOfQuality3;
    GiveItem(shard, need - 5);
    EXPECT_FALSE(Heroes()->IsCanUpStar(*Own(kJoric)));
    EXPECT_GT(Ask(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kJoric}).errorCode, 0);
    GiveItem(common, 5);
    EXPECT_EQ(Ask(RouteName::ExchangeHeroDebris, Msg::ExchangeHeroDebris{.heroId = kJoric, .count = 5}).errorCode, 0);
    EXPECT_TRUE(Heroes()->IsCanUpStar(*Own(kJoric)));
    const auto before = Own(kJoric);
    EXPECT_EQ(Ask(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kJoric}).errorCode, 0);
    EXPECT_EQ(Own(kJoric)->star, 2);
    EXPECT_GT(Own(kJoric)->GetCombateValue(), before->GetCombateValue());
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kJoric)), 0);
}

TEST_F(HeroTest, ShardsLeftOverFromTheLastStarFitOtherHeroes) {
    ChangeHero(kJoric, [](Msg::Hero& hero) { hero.star = ServerConfigManager::Instance()->GetHeroStarMax() - 1; });
    const int shard = Own(kJoric)->gdsHero->GetHeroFragment();
    GiveItem(shard, HeroModel::GetShardNeed(*Own(kJoric)) + 7);
    EXPECT_EQ(Ask(RouteName::HeroStarUp, Msg::HeroStarUp{.heroId = kJoric}).errorCode, 0);
    EXPECT_EQ(HeroModel::GetShardCount(*Own(kJoric)), 0);
    EXPECT_EQ(Model<BagModel>()->GetBagInfoForId(ItemId::ShardOfQuality3)->count, 7);
}

TEST_F(HeroTest, SixPiecesLeadToTheNextQuality) {
    constexpr int kSecond = 2;
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.qualityLevel = kSecond, hero.level = 10; });
    const auto pieces = Own(kMaren)->mHeroColourTable->GetNextHeroColourItemId();
    for (int slot = 0; slot < 6; ++slot) {
        EXPECT_FALSE(HeroModel::CanEquip(*Own(kMaren), slot));
        EXPECT_FALSE(Heroes()->CanUpHeroQualityById(kMaren));
        // Some are found, the others are put together from smaller ones.
        const auto piece = HeroColourItemManager::Instance()->GetDataByID(pieces[slot]);
        const auto part = HeroColourItemManager::Instance()->GetDataByID(piece->GetNeedItemId()[0]);
        if (part)
            GiveItem(part->GetToItemID(), piece->GetNeedItemNum()[0]);
        else
            GiveItem(piece->GetToItemID(), 1);
        EXPECT_TRUE(HeroModel::CanEquip(*Own(kMaren), slot));
        if (part) {
            EXPECT_EQ(Ask(RouteName::EquipCompose, Msg::EquipCompose{.equipId = pieces[slot]}).errorCode, 0);
        }
        bool isWorn = false;
        Heroes()->OnHeroEquip(kMaren, slot, [&] { isWorn = true; });
        WaitUntil([&] { return isWorn; }, "the answer");
        EXPECT_EQ(Own(kMaren)->GetEquipmentid(slot), pieces[slot]);
    }
    bool isDone = false;
    Heroes()->UpgradeHeroQuality(kMaren, [&] { isDone = true; });
    WaitUntil([&] { return isDone; }, "the answer");
    EXPECT_EQ(Own(kMaren)->qulityLevel, kSecond + 1) << "once, although the push and the answer both tell of it";
    EXPECT_EQ(Own(kMaren)->GetEquipmentid(0), 0);
}

TEST_F(HeroTest, APieceOfEquipmentShowsOnItsPartOfTheModelAndStaysWithTheNextQuality) {
    const auto model = Assets::Current().Get<Template>("ArtPrefab/Character/Lanceguard/Hero_1")->Instantiate();
    const auto partsOf = [&](const char* limb) {
        return model->FindInside(limb)->GetComponentsInChildren<MeshRenderer>().size();
    };
    Wait(0.1);
    const size_t leg = partsOf("legLeft"), arm = partsOf("armLeft");
    constexpr int kBoots = 104;
    ChangeHero(kMaren, [](Msg::Hero& hero) { hero.equipments = {0, 0, 0, kBoots, 0, 0}; });
    const size_t booted = partsOf("legLeft");
    EXPECT_GT(booted, leg);
    EXPECT_EQ(partsOf("armLeft"), arm);
    ChangeHero(kMaren, [](Msg::Hero& hero) {
        hero.equipments = {0, 0, 0, 0, 0, 0};
        hero.qualityLevel = 2;
    });
    EXPECT_EQ(partsOf("legLeft"), booted);
    EXPECT_GT(partsOf("armLeft"), arm);
}

TEST_F(HeroTest, NoAttributeFallsWithANewQuality) {
    for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
        for (int quality = 1; row->GetIsPlayer() && quality < ServerConfigManager::Instance()->GetHeroColourMax();
             ++quality) {
            Msg::Hero hero{.heroId = id, .level = 1, .star = 1, .qualityLevel = quality};
            const Msg::Hero promoted{.heroId = id, .level = 1, .star = 1, .qualityLevel = quality + 1};
            const auto colour = HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(id, quality));
            hero.equipments = colour->GetNextHeroColourItemId();
            for (int attribute = 0; attribute < HeroValues::kAttributes; ++attribute)
                EXPECT_GE(HeroValues::AttributeOf(promoted, attribute), HeroValues::AttributeOf(hero, attribute))
                    << "hero " << id << ", quality " << quality;
        }
    }
}

TEST_F(HeroTest, AHerosSkillsFollowFromTheTables) {
    const auto first = Some({.heroId = kMaren, .level = 1, .star = 1});
    const auto& row = *first->gdsHero;
    EXPECT_EQ(first->qulityLevel, 1) << "an old record without a quality";
    EXPECT_EQ(first->GetAttrbuteValueByType(0), row.GetInitStength());
    const auto grown = Some({.heroId = kMaren, .level = 101, .star = 1});
    EXPECT_EQ(grown->GetAttrbuteValueByType(1), row.GetInitAgility() + row.GetAgilityGrowth());
    EXPECT_EQ(grown->GetAttrbuteValueByType(4), 0);
    EXPECT_EQ(Some({.heroId = kMaren, .level = 2, .star = 1})->GetAttrbuteValueByType(1),
              row.GetInitAgility() + row.GetAgilityGrowth() / 100 + 1)
        << "a part of a point counts as a whole one";

    EXPECT_EQ(first->skills.size(), 1);
    EXPECT_EQ(first->GetFightSkill(0)->GetID(), row.GetHeroSkillGroup()[0]);
    EXPECT_FALSE(first->GetUnactiveSkill(2));
    EXPECT_TRUE(first->GetUnactiveSkill(2, /*alsoLocked=*/true));
    const auto next = HeroModel::GetUnlockSkillId(kMaren, row.GetHeroSkillUnlockColour()[2]);
    EXPECT_EQ(next.slot, 2);
    EXPECT_EQ(HeroModel::GetUnlockSkillId(kMaren, 3).id, -1);
}

TEST_F(HeroTest, ASkillThatAlsoFiresInFightsIsStillAPassiveOne) {
    const auto maren = Some({.heroId = kMaren, .level = 1, .star = 1, .qualityLevel = 2});
    const int skill = maren->skills.at(1);
    ASSERT_TRUE(FightSkillManager::Instance()->GetDataByID(skill));
    EXPECT_EQ(maren->GetPassiveSkillIds(), std::vector<int32_t>{skill});
    EXPECT_EQ(maren->GetActionSkillId(), maren->skills.at(0));
    EXPECT_FALSE(HeroSkillText::Of(skill).isActive);
    EXPECT_THAT(HeroSkillText::InSlot(1, skill).shortDescription, testing::ContainsRegex("Effect: [0-9.]+%"))
        << "what it is worth, which fights do not know";
}

TEST_F(HeroTest, ThreeHeroesWhoBelongTogetherFormACombo) {
    EXPECT_FALSE(HeroModel::GetHerosCombo({kMaren, 20002}));
    EXPECT_TRUE(HeroModel::GetHerosCombo({20008, 20002, kMaren}));
    EXPECT_FALSE(HeroModel::GetHerosCombo({20008, 20002, 20003}));
    EXPECT_TRUE(HeroModel::comparList({20007, 20002}, {20002, 20007}));
    EXPECT_EQ(HeroModel::GetHerosPerhapsCombo({kEdo}).size(), 1);
    EXPECT_TRUE(HeroModel::GetHerosPerhapsCombo({}).empty());
}

TEST_F(HeroTest, AHeroWhoGuardsTheRampartDoesNothingElse) {
    const auto guard = [&](int hero) {
        return Ask(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = hero}).errorCode;
    };
    EXPECT_EQ(guard(kJoric), 0);
    EXPECT_GT(guard(kJoric), 0);
    EXPECT_GT(guard(kEdo), 0) << "the hero has not joined";
    EXPECT_EQ(Own(kJoric)->teamStatus, TeamStatus_Guard);
    EXPECT_EQ(Model<BuildingInfoModel>()->GetBridgeInfo()->DefenceHeroIds, std::vector<int32_t>{kJoric});
    EXPECT_EQ(Ask(RouteName::RemoveDefenceHero, Msg::RemoveDefenceHero{.HeroId = kJoric}).errorCode, 0);
    EXPECT_EQ(Own(kJoric)->teamStatus, TeamStatus_Idle);
}

}  // namespace

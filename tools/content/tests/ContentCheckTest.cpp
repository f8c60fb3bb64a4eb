/*
 * Writes small faulty assets into a private folder, runs the table scripts among them and compares
 * the complaints with the expected texts. The first test passes tables and folder to CheckContent
 * and looks for a set of complaints among those that come back. The second needs only the tables:
 * CheckSupplies follows items from row to row and has to name exactly those that can't be had
 * without buying. Both compare line numbers too, so moving a line in a written file changes the
 * expected texts.
 */
#include "../ContentCheck.h"

#include <gmock/gmock.h>

#include "../SupplyCheck.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"

using testing::Each;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::UnorderedElementsAre;

TEST(ContentCheck, NamesMissingContentAndThePlacesThatNeedIt) {
    Engine engine;
    const std::string assets = Files::PrivateFolder() + "/assets";
    Files::Write(assets + "/tables/world.lua", R"(
HeroQuality {1, HeroQualityName = "Rare"}
HeroQuality {1, HeroQualityName = "Common"}
ItemNew {5, Name = "Rare", Icon = "coin", ItemSource = {7}}
GuideType {1, UI = "Shop_win"}
VideoAnimation {1, FileName = "Flight"}
BuildingType {1, BuildPos = {20, 22}, NumLimit = {1, 2}}
BuildingType {2, BuildPos = {20, 22}, NumLimit = {0, 1}}
BuildingType {3, BuildPos = {21, 22}, NumLimit = {0, 1}}
)");
    Files::Write(assets + "/language/lang_en.txt", "|Heroes\nRare|Rare {0}\nOdd|once\nOdd|again\nOdd text\n");
    // The Arabic text for Rare lacks the {0} of the English one, and Odd is not translated.
    Files::Write(assets + "/language/lang_ar.txt", "Rare|نادر\n");
    // Rare has its {0} in another place than in English, which is allowed; only Odd has a
    // parameter that the English text lacks.
    Files::Write(assets + "/language/lang_fr.txt", "Rare|{0} rares\nOdd|{0}\nOld|Vieux\n");
    Files::Write(
        assets + "/Prefab2/Shop.xml",
        "<window>\n<text text=\"@Title.Shop\"/><text text=\"@Rare\"/>\n<image sprite=\"item_icon/bow\"/>\n<list "
        "cell=\"Goods_cell\"/></window>");

    // This needs a file system that tells upper from lower case. Elsewhere it would replace the
    // Shop.xml above, and the complaints about its lines would be gone.
    Files::Write(assets + "/Prefab2/shop.xml", "<window/>");
    Files::Write(assets + "/Prefab2/Shop.docx", "?");
    Files::Write(assets + "/patches/HotFix.lua", "HotFix = {}");
    // The only sprite here is the axe, so both the icon "coin" of the table and the
    // "item_icon/bow" of the window remain without a description.
    Files::Write(assets + "/sprites/item_icon.xml", "<sprites>\n<sprite name='axe' glyph='axe-of-war'/>\n</sprites>");
    Files::Write(assets + "/sounds/taps.xml", "<sounds>\n\n<sound name='tap'><part notes='H5'/></sound></sounds>");

    Files::Write(assets + "/videos/sea.xml", "<films><film name='Sea'>\n<scene of='Harbour'/></film></films>");

    std::vector<std::string> complaints;
    // A warning gets a prefix, and whole texts are compared. An expected text without the prefix
    // therefore also demands that the complaint is more than a warning.
    for (const auto& [weight, kind, name, place] : CheckContent(RunTableScripts(assets + "/tables"), assets))
        complaints.push_back(
            fmt::format("{}{}: {}: {}", weight == Weight::Warning ? "warning: " : "", place, kind, name));
    // For the buildings, the second limits add up to 2 + 1 + 1 = 4, but 20 to 22 are only three
    // plots. The first two types would still fit with 2 + 1 = 3, so the third row is the one
    // named.
    EXPECT_THAT(complaints, IsSupersetOf<std::string>({
                                "world.lua:3: HeroQuality 1, ID: twice: 1",
                                "world.lua:3: HeroQuality 1, HeroQualityName: no text: Common",
                                "world.lua:4: ItemNew 5, ItemSource: no row in ItemSource: 7",
                                "world.lua:4: ItemNew 5, Icon: picture:item_icon without a description: coin",
                                "world.lua:5: GuideType 1, UI: window without a description: Shop_win",
                                "world.lua:6: VideoAnimation 1, FileName: film without a description: Flight",
                                "world.lua:9: BuildingType 3: too few plots: 4 buildings on 20 to 22",
                                "videos/sea.xml:2: wrong: there is no scene Harbour",
                                "language/lang_en.txt:4: twice: Odd",
                                "language/lang_en.txt:5: not KEY|TEXT: Odd text",
                                "language/lang_ar.txt: no Arabic text: Odd",
                                "language/lang_ar.txt: other parameters than in English: Rare",
                                "language/lang_fr.txt: other parameters than in English: Odd",
                                "language/lang_fr.txt: no English text: Old",
                                "Prefab2/Shop.xml:2: no text: Title.Shop",
                                "Prefab2/Shop.xml:2: a text whose parameters only code can fill: Rare",
                                "Prefab2/Shop.xml:3: wrong: there is no sprite item_icon/bow",
                                "Prefab2/Shop.xml:4: no cell: Goods_cell",
                                "Prefab2/shop.xml: the same name but for its case: Prefab2/Shop.xml",
                                "Prefab2/Shop.docx: the game can't load such a file: Shop",
                                "sprites/item_icon.xml:2: wrong: there is no glyph axe-of-war",
                                "sounds/taps.xml:3: wrong: there is no note H5",
                            }));
    // The matcher above lets further complaints pass, so the absence of one about the patch has to
    // be checked on its own.
    EXPECT_THAT(complaints, Each(Not(HasSubstr("HotFix"))));
}

TEST(ContentCheck, NamesItemsThatAreOnlyForSale) {
    Engine engine;
    const std::string scripts = Files::PrivateFolder() + "/tables";
    // The husk carries a chest with what the boots are made of. The coat is made of boots, which only a hero gets; the
    // core is only for sale.
    Files::Write(scripts + "/world.lua", R"(
ItemNew {1, Effect = {{1180, 50}}}
Drop {1, DropGroup = 40, DropTypeIds = {5}, DropIds = {1}}
Drop {2, DropGroup = 50, DropTypeIds = {5}, DropIds = {11}}
Monster {1, DropGroup = 40}
HeroColourItem {101, ToItemID = 11, NeedItemId = {0}}
HeroColourItem {201, ToItemID = 12, NeedItemId = {101}}
HeroColourItem {202, ToItemID = 13, NeedItemId = {201}}
HeroColour {1, NextHeroColourItemId = {101, 201, 202}}
TitanEquipment {1, RefreshDemandMaterials = {{14, 3}}}
Shop {14, NormalPrice = 5}
ItemNew {15, Effect = {{1156, 100}}}
)");
    std::vector<std::string> missing;
    for (const Complaint& complaint : CheckSupplies(RunTableScripts(scripts)))
        missing.push_back(complaint.place + ": " + complaint.name);
    // Monster 1 names group 40, which holds item 1; that one's effect names group 50, which holds
    // item 11. So 11 can be had, and 12 can be made from it through 201. Item 13 needs 201 in
    // turn, whose item 12 no Drop row holds. Item 14 has a Shop row, which doesn't count as a
    // supply. The matcher is exact: a complaint about 11 or 12 would fail the test.
    EXPECT_THAT(missing, UnorderedElementsAre("world.lua:9: HeroColour 1, NextHeroColourItemId: 13",
                                              "world.lua:10: TitanEquipment 1, RefreshDemandMaterials: 14",
                                              "ItemNew: experience for heroes"));
}

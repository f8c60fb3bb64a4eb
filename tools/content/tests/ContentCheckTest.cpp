#include "../ContentCheck.h"

#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/device/Files.h"

using testing::IsSupersetOf;

TEST(ContentCheck, NamesWhatIsMissingAndWhoWantsIt) {
    Engine engine;
    const std::string assets = Files::PrivateFolder() + "/assets";
    Files::Write(assets + "/tables/world.lua", R"(
HeroQuality {1, HeroQualityName = "Rare"}
HeroQuality {1, HeroQualityName = "Common"}
ItemNew {5, Name = "Rare", Icon = "coin", ItemSource = {7}}
GuideType {1, UI = "Shop_win"}
VideoAnimation {1, FileName = "Flight"}
)");
    Files::Write(assets + "/language/lang_en.txt", "|Heroes\nRare|Rare {0}\nOdd|once\nOdd|again\nOdd text\n");
    Files::Write(assets + "/language/lang_ar.txt", "Rare|نادر\n");
    Files::Write(assets + "/Prefab2/Shop.xml",
                 "<window>\n<text text=\"@Title.Shop\"/>\n<image sprite=\"item_icon/bow\"/>\n<list cell=\"Goods_cell\"/></window>");

    Files::Write(assets + "/Prefab2/shop.xml", "<window/>");
    Files::Write(assets + "/Prefab2/Shop.docx", "?");
    Files::Write(assets + "/sprites/item_icon.xml", "<sprites>\n<sprite name='axe' glyph='axe-of-war'/>\n</sprites>");
    Files::Write(assets + "/sounds/taps.xml", "<sounds>\n\n<sound name='tap'><part notes='H5'/></sound></sounds>");

    Files::Write(assets + "/videos/sea.xml", "<films><film name='Sea'>\n<copy of='boat'/></film></films>");

    std::vector<std::string> complaints;
    for (const auto& [weight, kind, name, place] : CheckContent(RunTableScripts(assets + "/tables"), assets))
        complaints.push_back(
            fmt::format("{}{}: {}: {}", weight == Weight::Warning ? "warning: " : "", place, kind, name));
    EXPECT_THAT(complaints, IsSupersetOf<std::string>({
                                "world.lua:3: HeroQuality 1, ID: twice: 1",
                                "world.lua:3: HeroQuality 1, HeroQualityName: no text: Common",
                                "world.lua:4: ItemNew 5, ItemSource: no row in ItemSource: 7",
                                "world.lua:4: ItemNew 5, Icon: picture:item_icon without a description: coin",
                                "world.lua:5: GuideType 1, UI: window without a description: Shop_win",
                                "world.lua:6: VideoAnimation 1, FileName: film without a description: Flight",
                                "videos/sea.xml:2: wrong: there is no boat in this file",
                                "warning: language/lang_en.txt:4: twice: Odd",
                                "language/lang_en.txt:5: not KEY|TEXT: Odd text",
                                "language/lang_ar.txt: no Arabic text: Odd",
                                "language/lang_ar.txt: other parameters in Arabic: Rare",
                                "Prefab2/Shop.xml:2: no text: Title.Shop",
                                "Prefab2/Shop.xml:3: wrong: there is no sprite item_icon/bow",
                                "Prefab2/Shop.xml:4: no cell: Goods_cell",
                                "Prefab2/shop.xml: the same name but for its case: Prefab2/Shop.xml",
                                "Prefab2/Shop.docx: the game can't load such a file: Shop",
                                "sprites/item_icon.xml:2: wrong: there is no glyph axe-of-war",
                                "sounds/taps.xml:3: wrong: there is no note H5",
                            }));
}

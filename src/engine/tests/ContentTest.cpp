/*
 * Checks how assets get from packed bytes to usable objects. The tests pack small files in memory,
 * open them as a bundle, and then ask for templates, texts, records, sprites and scenes by path
 * through the shared asset store. The fixture owns an engine on a manual clock, so a test decides
 * when a frame passes and deferred loads go on. It also gathers log lines in a string, which lets
 * a test compare warnings, or their absence, exactly. The last two tests need no engine: they draw
 * a sprite into a pixel array and look at its alpha values.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/content/Bundle.h"
#include "engine/content/DataAsset.h"
#include "engine/content/Scenes.h"
#include "engine/content/SpriteAtlas.h"
#include "engine/content/SpriteFile.h"
#include "engine/content/TextAsset.h"
#include "engine/content/XmlFile.h"
#include "engine/device/Files.h"
#include "engine/text/FontFile.h"

namespace {

// An asset type of the test's own, filled from a file with nested records. BIND lists the fields
// that a file may set; a field that the file leaves out keeps its initializer, so a price without
// a readable gold stays at 0. The bound name Prices::Price is also the one that appears in the
// warning about an unknown field.
class Prices : public Asset {
public:
    struct Price {
        std::string item;
        int gold = 0;
        BOUND_RECORD(Price)
    };
    float factor = 1;
    std::vector<Price> prices;
    BOUND_RECORD(Prices)
};
BIND(Prices::Price, item, gold)
BIND(Prices, factor, prices)
const bool knowsPrices = TeachData<Prices>("price list");

class ContentTest : public testing::Test {
protected:
    ContentTest() {
        Clock::SetManual(1000);
        // The sink captures this fixture, so the destructor must put the former sink back. The
        // destructor's body runs before the members are destroyed, which means that nothing the
        // engine logs while it shuts down arrives here.
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
    }
    ~ContentTest() override { SetLogSink(before_); }

    static Bytes Pack(std::initializer_list<std::pair<const char*, std::string>> files) {
        std::vector<ZipEntry> entries;
        for (const auto& [name, text] : files) entries.push_back({name, {text.begin(), text.end()}});
        return Bundle::Pack(entries);
    }

    std::string log;
    Engine engine;
    // Members are initialized in the order of their declaration, so this has to stay below
    // `engine`: Assets::Current() is then asked only after the engine has been built.
    Assets& assets = Assets::Current();

private:
    LogSink before_;
};

TEST_F(ContentTest, ABundleServesItsAssetsUntilItIsClosed) {
    const auto file = Pack({{"Prefab2/Door.xml", "<object><copy of='Knob'/></object>"},
                            {"Prefab2/Knob.xml", "<object tag='round'/>"},
                            {"language/lang_en.txt", std::string(100000, 'x')}});
    // Packing has to be repeatable: the same names and texts give the same bytes, so nothing that
    // differs from one run to the next may enter the file.
    EXPECT_EQ(file, Pack({{"Prefab2/Door.xml", "<object><copy of='Knob'/></object>"},
                          {"Prefab2/Knob.xml", "<object tag='round'/>"},
                          {"language/lang_en.txt", std::string(100000, 'x')}}));
    EXPECT_EQ(Bytes(file.begin(), file.begin() + 9), Bytes(Bundle::kSignature.begin(), Bundle::kSignature.end()));

    const auto bundle = Bundle::Open(file);
    const auto door = assets.Get<Template>("Prefab2/Door");
    EXPECT_EQ(door->Instantiate()->Child(0)->Tag(), "round");
    EXPECT_EQ(assets.Find<TextAsset>("language/lang_en")->text.size(), 100000u);

    // The deferred request is still open right after the call and is done after one frame. Its
    // Result() is the first file packed, the door, while All() holds the three assets.
    const auto request = bundle->LoadAllLater();
    EXPECT_FALSE(request->IsDone());
    engine.Frame(0.1);
    EXPECT_TRUE(request->IsDone());
    ASSERT_EQ(request->All().size(), 3u);
    EXPECT_EQ(request->Result(), assets.Find<Template>("Prefab2/Door"));

    // Forget removes the loaded assets from the store, so Find comes back empty. The reference in
    // `door` keeps its template usable, including the copy of the knob inside it.
    bundle->Close(Bundle::Loaded::Forget);
    EXPECT_FALSE(assets.Find<Template>("Prefab2/Door"));
    EXPECT_EQ(door->Instantiate()->Name(), "Door(Clone)");
    EXPECT_EQ(log, "");
}

TEST_F(ContentTest, WhatIsNoBundleIsRefused) {
    const Bytes whole = Pack({{"a.txt", std::string(1000, 'a')}});
    // Two ways to be no bundle: the first 60 bytes of a real one, which lack the rest of the file,
    // and a zip made by Zip() instead of Bundle::Pack().
    EXPECT_THROW(Bundle::Open(std::span(whole).first(60)), ZipError);
    EXPECT_THROW(Bundle::Open(Zip({{"a.txt", {}}})), ZipError);
    EXPECT_THROW(Bundle::Open("no such file"), FileError);
}

TEST_F(ContentTest, NamesCannotLeaveTheFolders) {
    // A name that does open comes first, so that the refusals below can't come from a store that
    // opens nothing.
    EXPECT_TRUE(assets.Open("theme.xml"));
    // The third name enters a folder before it climbs out: one `..` cancels `scenes`, the second
    // leaves the root. The last one does its climbing with backslashes.
    for (const char* name : {"../run", "/etc/passwd", "scenes/../../run", "..", "", "a\\..\\b"})
        EXPECT_FALSE(assets.Open(name)) << name;
}

TEST_F(ContentTest, RecordsAreReadFromFilesOfData) {
    const auto bundle = Bundle::Open(
        Pack({{"shop.asset",
               "<prices factor='1.5'><prices item='sword' gold='20'/>\n<prices item='axe' gld='3'/></prices>"}}));
    const auto prices = assets.Get<Prices>("shop");
    EXPECT_EQ(prices->factor, 1.5f);
    ASSERT_EQ(prices->prices.size(), 2u);
    EXPECT_EQ(prices->prices[1].item, "axe");
    EXPECT_EQ(prices->prices[0].gold, 20);
    EXPECT_EQ(log, "shop.asset:2: Prices::Price has no field gld\n");
}

TEST_F(ContentTest, SpritesAreFoundByAtlasFolderOrName) {
    const Bytes icons = Pack({{"sprites/shop.xml", R"(<sprites folder="UISprite/Shop/" width="40" height="40">
        <sprite name="axe" glyph="sword"/><other glyph="help" frame="panel"/></sprites>)"}});
    const auto bundle = Bundle::Open(icons);
    // One sprite answers to three names: the atlas file's name, the folder that its root element
    // declares, and the bare sprite name. All three give the same object, not equal copies.
    const auto axe = assets.Get<Sprite>("shop/axe");
    EXPECT_EQ(axe->NaturalSize(), Vector2(40));
    EXPECT_EQ(assets.Get<Sprite>("UISprite/Shop/axe"), axe);
    EXPECT_EQ(assets.Get<Sprite>("axe"), axe);
    EXPECT_EQ(assets.Find<SpriteAtlas>("Atlas/shop")->Find("axe"), axe);
    EXPECT_FALSE(assets.Find<Sprite>("shop/bow"));
    EXPECT_EQ(log, "");

    const auto bow = assets.Get<Sprite>("shop/bow");
    EXPECT_EQ(log, "there is no sprite shop/bow\n");
    EXPECT_EQ(bow->texture, axe->texture);
    EXPECT_EQ(bow->area.Intersect(axe->area).width, 0);
}

TEST_F(ContentTest, SpritesShareWhatTheyHaveInCommon) {
    const Bytes icons = Pack({{"sprites/faces.xml", R"(<sprites frame="circle" color="#102030">
        <sprite name="hero_1" glyph="account"/><sprite name="hero_2" glyph="star"/><sprite name="husk" glyph="bug"/>
        <copy of="nowhere/*" name="*"/></sprites>)"}});
    const auto bundle = Bundle::Open(icons);
    const SpriteFile file = SpriteFile::Read(XmlFile("items.xml", R"(<sprites width="40">
        <group height="50"><sprite name="troop_{n+1}" times="2" glyph="walk" corner="{n+1}"/></group>
        <copy of="faces/hero_*" name="shard_*" badge="plus"/>
        <sprite name="odd" glyph="no-such-glyph"/>
        </sprites>)"));
    // The five are troop_1, troop_2, shard_1, shard_2 and odd. With times=2, n runs over 0 and 1,
    // so {n+1} gives 1 and 2; hero_* matches two of the three faces and leaves out husk.
    EXPECT_EQ(file.looks.size(), 5u);
    EXPECT_EQ(file.looks.at("troop_2").corner, "2");
    EXPECT_EQ(file.looks.at("troop_2").height, 50);
    const SpriteLook& shard = file.looks.at("shard_2");
    // A copy takes the glyph of its model, adds its own badge, and follows the file that it is
    // written in for the rest: width 40 comes from this root element, and the circle set on the
    // root of the faces file isn't taken over.
    EXPECT_EQ(shard.glyph + " " + shard.badge, "star plus");
    EXPECT_EQ(shard.width, 40);
    EXPECT_EQ(shard.frame, SpriteLook::Frame::None);
    EXPECT_EQ(log, "items.xml:4: there is no glyph no-such-glyph\n");
}

TEST_F(ContentTest, FilesWithoutEndAreLeftOut) {
    // Builds 100,000 elements, each inside the one before. Reading must stop with a warning
    // instead of going down that deep, because one nested call for each level could exhaust the
    // stack.
    const auto nested = [](const std::string& element) {
        std::string text = "<top>";
        for (int i = 0; i < 100'000; ++i) text += "<" + element + ">";
        for (int i = 0; i < 100'000; ++i) text += "</" + element + ">";
        return text + "</top>";
    };
    Template::Parse(nested("object"), "window");
    SpriteFile::Read(XmlFile("sprites", nested("group")));
    for (const char* file : {"window", "sprites"})
        EXPECT_NE(log.find(fmt::format("{}: too many elements", file)), std::string::npos) << log;

    std::vector<ZipEntry> chain;
    // Here the depth lies across files: 0.xml copies 1, which copies 2, and so on up to 4999.xml,
    // which names a template 5000 that the bundle doesn't hold. Asking for the first must still
    // give a template.
    for (int i = 0; i < 5'000; ++i) {
        const std::string text = fmt::format("<copy of='{}'/>", i + 1);
        chain.push_back({fmt::format("{}.xml", i), {text.begin(), text.end()}});
    }
    const auto bundle = Bundle::Open(Bundle::Pack(chain));
    EXPECT_TRUE(assets.Find<Template>("0"));
}

TEST_F(ContentTest, ASpriteWaitsForItsAtlas) {
    Assets::AtlasAnswer answer;
    assets.onAtlasWanted.Add(Delegate<void(const std::string&, const Assets::AtlasAnswer&)>(
        [&](const std::string& atlas, const Assets::AtlasAnswer& then) {
            if (atlas == "late") answer = then;
        }));
    // The atlas hasn't been delivered yet, so the sprite reports a size of 128. Once the stored
    // answer is called with the atlas, the same sprite object reports 40, and its holder needn't
    // ask again.
    const auto sprite = assets.Get<Sprite>("late/axe");
    EXPECT_EQ(sprite->NaturalSize(), Vector2(128));
    answer(MakeRef<SpriteAtlas>(XmlFile("late.xml", "<sprites width='40' height='40'><sprite name='axe'/></sprites>")));
    EXPECT_EQ(sprite->NaturalSize(), Vector2(40));
    EXPECT_EQ(log, "");
}

TEST_F(ContentTest, UnusedAssetsGoAndUnknownOnesAreToldOnce) {
    const auto bundle = Bundle::Open(Pack({{"a.txt", "old"}}));
    // `text` only watches the asset, whereas `holder` keeps it alive; that is why the first
    // UnloadUnused leaves it. After Forget, the store makes a new asset on the next request.
    // Nobody holds that one, so the second UnloadUnused destroys it and `text` turns empty.
    Handle<TextAsset> text = assets.Get<TextAsset>("a").Get();
    const auto holder = assets.Get<TextAsset>("a");
    assets.UnloadUnused();
    EXPECT_TRUE(text);
    assets.Forget(holder);
    EXPECT_NE(assets.Get<TextAsset>("a"), holder);
    text = assets.Get<TextAsset>("a").Get();
    assets.UnloadUnused();
    EXPECT_FALSE(text);
    // Both requests get a template, but the log names the missing one a single time.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(assets.Get<Template>("Prefab2/Nowhere"));
    EXPECT_EQ(log, "there is no template Prefab2/Nowhere\n");
}

TEST_F(ContentTest, ASceneWaitsUntilItMayTakeOver) {
    const auto bundle = Bundle::Open(Pack({{"scenes/Town.xml", "<scene><object name='Square'/>\n<object/></scene>"}}));
    Scenes& scenes = Scenes::Current();
    const auto old = SceneObject::Create("old"), kept = SceneObject::Create("kept");
    kept->KeepAcrossScenes();

    const auto load = scenes.Load("Town", Scenes::Activation::Held);
    float progress = 0;
    // With Held, progress climbs to about 0.9 and stays there until Allow(). The bound is 0.899
    // because 0.9 has no exact float value, and the limit of 10 polls turns a stalled load into a
    // failure instead of an endless loop.
    for (int polls = 0; progress < 0.899f; ++polls) {  // all these calls come within one frame
        ASSERT_LT(polls, 10);
        const float next = load->Progress();
        EXPECT_GE(next, progress);
        progress = next;
    }
    engine.Frame(0.1);
    EXPECT_FALSE(load->IsDone());
    EXPECT_TRUE(old);

    // Allow() by itself changes nothing yet; the switch happens in the next frame. It destroys
    // `old` and spares `kept`, which asked to stay.
    load->Allow();
    engine.Frame(0.1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(load->Progress(), 1);
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept);
    EXPECT_EQ(scenes.ActiveName(), "Town");
    EXPECT_TRUE(SceneObject::Find("Square"));
}

TEST_F(ContentTest, AnUnknownSceneIsEmptyAndHoldsNobodyUp) {
    const auto load = Scenes::Current().Load("Nowhere");
    engine.Frame(0.1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(log, "there is no scene Nowhere\n");
}

}  // namespace

TEST(SpriteLookTest, APortraitIsCutToItsFrameAndWholeWithoutOne) {
    constexpr int kSize = 16;
    const engine::GlyphPicture white{
        .width = kSize, .height = kSize, .isColored = true, .pixels = std::vector<uint8_t>(kSize * kSize * 4, 255)};
    engine::SpriteLook look;
    look.width = look.height = kSize;
    // Index 3 is the alpha of the first pixel, a corner of the picture. Without a frame the corner
    // stays opaque; a circle cuts it off.
    EXPECT_EQ(engine::DrawSprite(look, &white)[3], 255);
    look.frame = engine::SpriteLook::Frame::Circle;
    EXPECT_EQ(engine::DrawSprite(look, &white)[3], 0);
}

TEST(SpriteLookTest, APortraitStandsInTheMiddleOfAWidePicture) {
    constexpr int kSize = 16;
    const engine::GlyphPicture white{
        .width = kSize, .height = kSize, .isColored = true, .pixels = std::vector<uint8_t>(kSize * kSize * 4, 255)};
    engine::SpriteLook look;
    look.width = 2 * kSize;
    look.height = kSize;
    const std::vector<uint8_t> picture = engine::DrawSprite(look, &white);
    std::vector<int> edges;
    // Compares the alpha of pixel x with that of the pixel before it, at x * 4 - 1, along the
    // first row. A portrait 16 wide in a picture 32 wide leaves 8 empty columns on either side, so
    // the alpha changes at 8 and at 24.
    for (int x = 1; x < look.width; ++x)
        if (picture[x * 4 + 3] != picture[x * 4 - 1]) edges.push_back(x);
    EXPECT_EQ(edges, (std::vector{kSize / 2, kSize + kSize / 2}));
}

/*
 * Turns small XML templates into live scene objects and checks the fields, places, names and log
 * lines that come out. The fixture reads a theme whose elements (lamp, box, missing) the templates
 * build on, and collects whatever is logged in a string. Make parses a text under one fixed path
 * and instantiates it. Lamp and House are components bound for this purpose: a lamp's click
 * travels up the scene until some object takes the call, and House keeps what the template wrote
 * into it. Later tests cover mistakes, translated texts and clones.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/Theme.h"

namespace {

enum class Shape { Round, Square };

// An element of House::steps. Each <steps .../> tag inside <House> appends one, and an attribute
// that is left out keeps the default given here.
struct Step {
    int wait = 0;
    Handle<SceneObject> target;
    BOUND_RECORD(Step)
};
BIND(Step, wait, target)

class Lamp : public Component {
public:
    std::string label = "off";
    Color color;
    Shape shape = Shape::Round;
    BoundCalls click;
    void Press() {
        for (const BoundCall& call : click) {
            // The search starts at the lamp's own object and climbs until Call returns true. If
            // nobody takes the call, the handle ends up null and the click has no effect.
            Handle<SceneObject> object = &Owner();
            while (object && !object->Call(call.operation, call.arguments)) object = object->Parent();
        }
    }

private:
    BOUND(Lamp)
};
BIND(Lamp, label, color, shape, click)

class House : public Component {
public:
    // Keeps the count as it is at this moment. It would be 0 if OnCreate ran before the template
    // had filled the lamps.
    void OnCreate() override { lampsAtCreation = lamps.size(); }
    void Choose(int number) { chosen = number; }

    std::vector<Handle<Lamp>> lamps;
    Handle<SceneObject> door;
    Handle<Lamp> porch;
    std::vector<Step> steps;
    std::vector<int> numbers;
    // Templates write this field as "depth", without the underscore. The default differs from the
    // 2.5 in the test, so an attribute that is not applied shows up.
    float depth_ = 1;
    size_t lampsAtCreation = 0;
    int chosen = -1;

private:
    BOUND(House)
};
BIND(House, lamps, door, porch, steps, numbers, depth_, Choose)

class TemplateTest : public testing::Test {
protected:
    // The sink has to be in place before the theme is read, and it writes to log, so both belong
    // to the same object.
    TemplateTest() {
        Clock::SetManual(1000);
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
        // {label} takes the attribute of the tag that uses the element, and {title:none} falls
        // back to "none". Children of a <box> go where <children/> stands, inside "inner". The
        // element "missing" replaces unknown tags and receives their name as {text}.
        Theme::Current().Read(R"xml(<theme>
            <colors warm="#FF8000"/>
            <styles><night color="#000000" size="10"/></styles>
            <elements>
                <lamp size="40 60"><Lamp color="warm" label="{label}"/></lamp>
                <box size="200 100"><object name="inner" fill="10"><children/></object><lamp name="sign" label="{title:none}"/></box>
                <missing><Lamp label="{text}"/></missing>
            </elements></theme>)xml",
                              "theme");
        // Drops what the theme may have logged, so that the tests see only the lines of their own
        // templates.
        log.clear();
    }
    // The sink captures this fixture, so the former one must return before log is destroyed.
    ~TemplateTest() override { SetLogSink(before_); }

    // The path matters: its file name becomes the object's name, "House(Clone)", and it opens each
    // message about a mistake.
    Handle<SceneObject> Make(std::string_view xml) { return Template::Parse(xml, "Prefab2/House.xml")->Instantiate(); }

    std::string log;
    Engine engine;

private:
    LogSink before_;
};

// With times="3", n runs from 0 to 2. The last lamp is therefore labelled "lamp 3" but calls
// Choose(2). An id that matches a vector field adds to it, and one that matches a single handle
// sets it.
TEST_F(TemplateTest, FieldsAreFilledBeforeCreation) {
    const auto object = Make(R"xml(
        <object size="800 600" class="House" depth="2.5" numbers="3 5">
            <lamp id="lamps" times="3" label="lamp {n+1}" click="Choose({n})"/>
            <box><lamp id="porch" style="night" shape="square"/></box>
            <object id="door"/>
            <House><steps wait="2" target="door"/><steps wait="4"/></House>
        </object>)xml");
    EXPECT_EQ(log, "");
    EXPECT_EQ(object->Name(), "House(Clone)");
    const auto house = object->GetComponent<House>();
    EXPECT_EQ(house->lampsAtCreation, 3u);
    EXPECT_EQ(house->depth_, 2.5f);
    EXPECT_EQ(house->numbers, (std::vector<int>{3, 5}));
    EXPECT_EQ(house->lamps[2]->label, "lamp 3");
    EXPECT_EQ(house->lamps[2]->color, (Color{1, 128 / 255.f, 0, 1}));
    house->lamps[2]->Press();
    EXPECT_EQ(house->chosen, 2);
    // The lamp was written directly in <box>, yet it hangs below "inner", and its id has become
    // its name.
    EXPECT_EQ(house->porch->Owner().Path(), "House(Clone)/box/inner/porch");
    EXPECT_EQ(house->porch->shape, Shape::Square);
    // The style's black wins over the "warm" that the element itself sets.
    EXPECT_EQ(house->porch->color, (Color{0, 0, 0, 1}));
    ASSERT_EQ(house->steps.size(), 2u);
    EXPECT_EQ(house->steps[0].target, house->door);
    EXPECT_EQ(house->steps[1].wait, 4);
}

// For top='20' the lower edge is 600 - 20 - 60 = 520. For height='50%-100' the height is 300 - 100
// = 200, and x='10' shifts the centred left edge from 200 to 210.
TEST_F(TemplateTest, ElementsArePlacedByTheirEdgesAndSizes) {
    struct Case {
        const char* attributes;
        Rect place;  // place in a parent of 800 × 600, from its lower left corner
    };
    const Case cases[] = {
        {"", {380, 270, 40, 60}},  // the default size of this element, in the middle
        {"size='100 50'", {350, 275, 100, 50}},
        {"left='10' top='20'", {10, 520, 40, 60}},
        {"right='10' bottom='20' size='100'", {690, 20, 100, 100}},
        {"left='10' right='30' height='50'", {10, 275, 760, 50}},
        {"fill='5'", {5, 5, 790, 590}},
        {"left='50%' right='0' y='7'", {400, 277, 400, 60}},
        {"width='50%' height='50%-100' x='10'", {210, 200, 400, 200}},
    };
    for (const Case& each : cases) {
        const auto house = Make(fmt::format("<object size='800 600'><lamp {}/></object>", each.attributes));
        const UIRect& lamp = *house->Child(0)->Rect();
        // Local points count from the middle of the parent. Adding half of its size, 400 and 300,
        // makes them count from its lower left corner.
        const Vector3 corner = house->PointToLocal(lamp.WorldCorners()[0]) + Vector3(400, 300, 0);
        EXPECT_EQ((Rect{corner.x, corner.y, lamp.Width(), lamp.Height()}), each.place) << each.attributes;
    }
}

// Each mistake must give exactly one line in the log and still leave an object. Two cases end
// after the line number, since the rest of the message isn't fixed here.
TEST_F(TemplateTest, MistakesAreLoggedWithTheirLineAndTheRestGoesOn) {
    struct Case {
        const char* xml;
        const char* message;
    };
    const Case cases[] = {
        {"<object class='House'>\n<lmap/></object>", "Prefab2/House.xml:2: there is no element <lmap>"},
        {"<object class='House'>\n\n<lamp colour='warm'/></object>", "Prefab2/House.xml:3: <lamp> has no colour"},
        {"<object class='House'>\n<lamp color='wram'/></object>", "Prefab2/House.xml:2: there is no colour wram"},
        {"<object class='House'>\n<lamp shape='flat'/></object>",
         "Prefab2/House.xml:2: \"flat\" is none of Round, Square"},
        {"<object class='House'>\n<lamp click='Chose(1)'/></object>",
         "Prefab2/House.xml:2: no class around it has an operation Chose"},
        {"<object class='House'>\n<object id='porch'/></object>",
         "Prefab2/House.xml:2: porch needs a Lamp, and <porch> has none"},
        {"<object class='House'>\n<box><lamp in='attic'/></box></object>",
         "Prefab2/House.xml:2: <box> has no part attic"},
        {"<object class='House'>\n<lamp></object>", "Prefab2/House.xml:2: "},
        {"", "Prefab2/House.xml:1: "},
    };
    for (const Case& each : cases) {
        log.clear();
        const auto object = Make(each.xml);
        EXPECT_TRUE(log.starts_with(each.message)) << log;
        EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 1) << log;
        EXPECT_TRUE(object);
    }
    EXPECT_EQ(Make("<object><lmap/></object>")->GetComponentInChildren<Lamp>()->label, "lmap");
}

TEST_F(TemplateTest, AChildCanNameThePartThatItStandsIn) {
    const auto box = Make("<box><lamp name='usual'/><lamp name='bulb' in='sign'/></box>");
    EXPECT_TRUE(box->FindChild("inner/usual"));
    EXPECT_TRUE(box->FindChild("sign/bulb"));
}

// The '@' marks a key. It is looked up when the template is instantiated and not when it is
// parsed: the same box shows another text once the translator is gone.
TEST_F(TemplateTest, TextsCanBeKeysOfTheLanguage) {
    Template::SetTranslator([](const std::string& key) { return "<" + key + ">"; });
    const auto box = Template::Parse("<box title='@Btn.Get'/>", "a.xml");
    EXPECT_EQ(box->Instantiate()->GetComponentInChildren<Lamp>()->label, "<Btn.Get>");
    Template::SetTranslator(nullptr);
    EXPECT_EQ(box->Instantiate()->GetComponentInChildren<Lamp>()->label, "Btn.Get");
    EXPECT_EQ(Make("<box/>")->GetComponentInChildren<Lamp>()->label, "none");
    EXPECT_EQ(Template::Parse("<lamp label='x'/>", "a.xml")->Read("label").As<std::string>(), "x");
}

// Handles to objects inside the original lead to their counterparts in the copy, while a handle to
// something outside, like the door, stays as it is.
TEST_F(TemplateTest, ACopyLeadsIntoItself) {
    const auto original = Make(R"xml(
        <object size="800 600" class="House"><lamp id="lamps" times="2" click="Choose(4)"/>
            <House><steps target="lamps"/></House></object>)xml");
    const auto house = original->GetComponent<House>();
    house->lamps[1]->label = "changed";
    house->door = SceneObject::Create("outside");
    const auto copy = original->Clone()->GetComponent<House>();
    EXPECT_EQ(copy->Name(), "House(Clone)(Clone)");
    EXPECT_EQ(copy->lampsAtCreation, 2u);
    EXPECT_EQ(copy->lamps[1]->label, "changed");
    EXPECT_EQ(&copy->lamps[1]->Owner(), copy->Owner().Child(1).Get());
    // Two lamps share the id "lamps", and a single handle gets the first of them.
    EXPECT_EQ(copy->steps[0].target, copy->Owner().Child(0));
    EXPECT_EQ(copy->door, house->door);
    // The click climbs from the copied lamp to the copied House, so the original still has its -1.
    copy->lamps[0]->Press();
    EXPECT_EQ(copy->chosen, 4);
    EXPECT_EQ(house->chosen, -1);
}

}  // namespace

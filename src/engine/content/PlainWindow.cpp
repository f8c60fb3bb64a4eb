#include "engine/content/PlainWindow.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/Bind.h"
#include "engine/content/Names.h"
#include "engine/content/Template.h"
#include "engine/content/Theme.h"

namespace engine {

namespace {

using WordSet = std::set<std::string_view>;
using Types = std::vector<const std::type_info*>;

constexpr std::ptrdiff_t kMostActions = 5;  // buttons in the bar at the bottom; more of them stand in the content
// How many elements a list gets.
constexpr int kTexts = 6, kPictures = 6, kTabs = 5, kParts = 4, kCells = 8, kObjects = 8;

// Roughly how high the groups of a window are, so that one with little in it stays low.
struct GroupSize {
    const char* name;
    int perRow, rowHeight;
};
constexpr GroupSize kGroupSizes[] = {{"tabs", 100, 64},  {"facts", 2, 68},     {"pictures", 8, 190},
                                     {"toggles", 4, 68}, {"controls", 1, 58},  {"marks", 5, 60},
                                     {"tools", 5, 86},   {"paragraphs", 1, 70}};
constexpr int kGap = 18, kFrameHeight = 254, kLowest = 480, kHighest = 900;
constexpr int kMostOverList = 300;  // so high may be what stands over a list that does not scroll with it

// Buttons that are not what a window is there for.
const WordSet kMinorDeeds = {"close", "back", "cancel", "cancle", "add",  "reduce", "open", "show",
                             "help",  "info", "detail", "select", "desc", "tips",   "hide", "change"};
const WordSet kLongTexts = {"content", "desc", "description", "message", "detail", "notice", "rule", "introduce"};
// What dresses up a written window has nothing to say in a plain one.
const WordSet kOrnaments = {"bg",    "background", "line",   "mask", "effect", "ef",    "fx",   "light",   "glow",
                            "root",  "parent",     "layout", "pos",  "point",  "frame", "area", "content", "group",
                            "block", "arrow",      "select", "star", "shadow", "spine", "model"};
const WordSet kRedDots = {"red", "dot"};
// The last word in the names of windows that do not fill the screen.
const WordSet kPopupEndings = {"win", "tips", "fulltips", "new", "pnl"};

std::string Print(const pugi::xml_document& document) {
    std::ostringstream text;
    document.print(text, " ");
    return text.str();
}

void Set(pugi::xml_node node, const char* attribute, std::string_view value) {
    node.append_attribute(attribute) = std::string(value).c_str();
}

// Writes the elements of one class. The theme says how they look; the words in quotes are its elements.
class Writer {
public:
    Writer(const ClassInfo& info, const pugi::xml_node& written)
        : info_(info), theme_(Theme::Current()), shown_(theme_.FindKindFor(info)) {
        isPart_ = shown_.element == "part";
        if (shown_.element == "cell") inside_ = PlainWindow::IsTile(info) ? "tile-" : "cell-";
        if (shown_.element == "tips") inside_ = "cell-";
        Collect(written);
        // The class and its bases, up to the one that the theme's element stands for.
        for (const ClassInfo* owner = &info; owner; owner = owner == shown_.base ? nullptr : owner->Base())
            for (const Member& member : owner->Members()) {
                if (!member.IsField()) calls_.push_back(&member);
                if (owner != shown_.base) (member.IsField() ? fields_ : ownCalls_).push_back(&member);
            }
    }

    std::string Write() {
        pugi::xml_node all = document_.append_child("plain");
        const bool isWindow = !IsCell() && !isPart_;
        content_ = isWindow ? all.append_child("content") : all;
        if (IsCell())
            for (const char* group : {"pictures", "facts", "toggles", "marks"}) Group(group);
        actions_ = all.append_child(isPart_ ? "tools" : (inside_ + "actions").c_str());
        for (const Member* field : fields_)
            if (!written_.contains(field->name)) Add(*field);
        for (const Member* call : ownCalls_)
            if (call->parameters.empty() && !written_.contains(call->name)) AddButton(call->name, "name", call);
        all.append_move(actions_);
        RemoveEmptyGroups(all);
        if (isWindow) MarkMainButton();
        if (isWindow) SpreadOnlyList();
        // The bar at the bottom is there only with buttons in it.
        if (isWindow && !all.child("actions")) Set(content_, "style", "whole");
        return Print(document_);
    }

    int Height() const {
        return content_.find_child(IsLong) ? kHighest : std::clamp(kFrameHeight + HeightOfGroups(), kLowest, kHighest);
    }

private:
    bool IsCell() const { return !inside_.empty(); }

    int HeightOfGroups() const {
        int height = 0;
        for (const GroupSize& size : kGroupSizes)
            if (const pugi::xml_node group = content_.child(size.name)) {
                const auto count = static_cast<int>(std::distance(group.begin(), group.end()));
                height += (count + size.perRow - 1) / size.perRow * size.rowHeight + kGap;
            }
        return height;
    }

    // The only list of a window takes the room that the rest leaves, and scrolls by itself.
    void SpreadOnlyList() {
        const pugi::xml_node section = content_.find_child(IsLong), list = section.last_child();
        if (!list.attribute("cell") || section != content_.last_child() || HeightOfGroups() > kMostOverList) return;
        content_.set_name("listing");
        Set(content_.append_move(list), "height", "100%");
        content_.remove_child(section);
    }

    static void RemoveEmptyGroups(pugi::xml_node all) {
        for (pugi::xml_node group = all.first_child(), next; group; group = next) {
            next = group.next_sibling();
            if (!group.first_child() && !group.first_attribute()) all.remove_child(group);
        }
    }

    void MarkMainButton() {
        for (pugi::xml_node button : actions_.children()) {
            const pugi::xml_attribute id = button.attribute("id"), name = button.attribute("name");
            if (!HasAny(WordsOf((id ? id : name).value()), kMinorDeeds)) return Set(button, "style", "main");
        }
    }

    // What the written part of the template fills and calls already.
    void Collect(const pugi::xml_node& node) {
        for (const pugi::xml_attribute attribute : node.attributes()) {
            std::string_view text = attribute.value();
            while (!text.empty()) {
                const size_t end = std::min(text.find_first_of("(); ,"), text.size());
                written_.emplace(text.substr(0, end));
                text.remove_prefix(std::min(end + 1, text.size()));
            }
        }
        for (const pugi::xml_node child : node.children()) Collect(child);
    }

    // ---- Where things go ----

    // Things of one kind stand together: first the tabs, then the others as they come, and the long lists last.
    pugi::xml_node Group(const std::string& kind) {
        const std::string name = inside_ + kind;
        if (const pugi::xml_node group = content_.child(name.c_str())) return group;
        if (name == "tabs") return content_.prepend_child(name.c_str());
        const pugi::xml_node list = content_.find_child(IsLong);
        return list ? content_.insert_child_before(name.c_str(), list) : content_.append_child(name.c_str());
    }

    static bool IsLong(const pugi::xml_node& node) {
        return node.name() == std::string_view("section") || node.name() == std::string_view("copy") ||
               node.attribute("cell");
    }

    // A place for one thing with its label: a "fact" among the "facts". A cell has no room for labels.
    pugi::xml_node Labelled(const std::string& kind, const std::string& label) {
        pugi::xml_node group = Group(kind + "s");
        if (IsCell()) return group;
        pugi::xml_node place = group.append_child(kind.c_str());
        Set(place, "text", label);
        return place;
    }

    pugi::xml_node Section(const std::string& label) {
        pugi::xml_node section = content_.append_child("section");
        Set(section, "text", label);
        return section;
    }

    pugi::xml_node Put(pugi::xml_node place, const std::string& element, const Member& field) {
        pugi::xml_node node = place.append_child(element.c_str());
        Set(node, "id", field.name);
        if (times_ > 1) node.append_attribute("times") = times_;
        return node;
    }

    // ---- Fields ----

    void Add(const Member& field) {
        const FieldType& type = *field.field;
        if (type.kind == FieldType::Kind::Object) AddObject(field);
        if (type.kind == FieldType::Kind::Component && type.boundClass) AddComponent(field, type.boundClass());
        if (type.kind != FieldType::Kind::List) return;
        if (type.element->kind == FieldType::Kind::Component && type.element->boundClass)
            AddList(field, type.element->boundClass());
        if (type.element->kind == FieldType::Kind::Object) {
            times_ = kObjects;
            AddObject(field);
            times_ = 1;
        }
    }

    void AddObject(const Member& field) {
        const Words words = WordsOf(field.name);
        if (HasAny(words, {"btn", "btns", "button", "buttons"}))
            return AddButton(field.name, "id", FindCall(field, times_ > 1 ? Types{&typeid(int)} : Types{}));
        if (IsCell() && HasAny(words, {"select"})) {
            Put(content_, "selection", field);
        } else if (HasAny(words, kRedDots)) {
            Put(Group("marks"), "mark", field);
        } else if (HasAny(words, kOrnaments)) {
            Put(content_, "ornament", field);
        } else {
            Set(Put(Group("marks"), "badge", field), "text", LabelOf(field.name));
        }
    }

    void AddButton(std::string_view name, const char* naming, const Member* call) {
        const auto count = std::distance(actions_.begin(), actions_.end());
        pugi::xml_node button =
            (IsCell() || isPart_ || count < kMostActions ? actions_ : Group("tools")).append_child("button");
        Set(button, naming, name);
        Set(button, "text", LabelOf(name));
        if (times_ > 1) button.append_attribute("times") = times_;
        if (call) Call(button, "click", *call, call->parameters.empty() ? "" : "({n})");
    }

    void AddComponent(const Member& field, const ClassInfo& info) {
        const auto [element, base] = theme_.FindKindFor(info);
        const Words words = WordsOf(field.name);
        const std::string label = LabelOf(field.name);
        pugi::xml_node node;
        if (element == "button") return AddButton(field.name, "id", FindCall(field, {}));
        if (element.empty() || (element == "image" && HasAny(words, kOrnaments))) {
            node = Put(content_, "ornament", field);  // a layout or a behaviour works without being seen
            return Set(node, "class", info.Name());
        }
        const Ref<Template> kind = theme_.FindKind(element);
        if (kind->TakesChildren()) {  // a part of the window brings its own heading
            node = Put(element == "part" ? content_ : Section(label), "copy", field);
            return Set(node, "of", info.TemplateName());
        }

        if (element == "text") {
            node = AddText(field, words, label);
        } else if (element == "image") {
            node = Put(Labelled("picture", label), element, field);
            Set(node, "style", inside_ + "picture");
        } else if (kind->Opens("cell")) {  // a list that makes its cells itself
            const ClassInfo* cell = CellOf(field);
            const std::string ofTiles = "tile-" + element;
            const bool hasTiles = cell && PlainWindow::IsTile(*cell) && theme_.FindKind(ofTiles);
            node = Put(Section(label), hasTiles ? ofTiles : element, field);
            Set(node, "cell", cell ? cell->TemplateName() : "");
        } else if (element == "toggle") {
            node = Put(Group("toggles"), element, field);
            Set(node, "text", label);
            AddCall(node, "change", field, {&typeid(bool)});
        } else {
            node = Put(Labelled("control", label), element, field);
            Set(node, "width", "100%");
            AddCall(node, "change", field, {&typeid(float), &typeid(double), &typeid(int)});
            AddCall(node, "end", field, {&typeid(std::string)});
        }
        if (&info != base) Set(node, "class", info.Name());
    }

    pugi::xml_node AddText(const Member& field, const Words& words, const std::string& label) {
        if (!IsCell() && HasAny(words, kLongTexts)) return Put(Group("paragraphs"), "paragraph", field);
        pugi::xml_node node = Put(Labelled("fact", label), "text", field);
        if (IsCell()) Set(node, "text", label);
        if (IsCell()) Set(node, "style", inside_ + (node.previous_sibling() ? "detail" : "name"));
        return node;
    }

    void AddList(const Member& field, const ClassInfo& info) {
        const std::string element = theme_.FindKindFor(info).element;
        if (element == "toggle") return AddTabs(field);
        times_ = element == "text" ? kTexts : element == "image" ? kPictures : element == "cell" ? kCells : kParts;
        if (element == "text" || element == "image" || element == "cell") {
            const std::string label = LabelOf(field.name);
            pugi::xml_node place = Section(label.ends_with('s') ? label : label + "s");
            if (element == "text") place = place.append_child("facts");
            if (element == "image") place = place.append_child("pictures");
            if (element == "cell" && PlainWindow::IsTile(info)) place = place.append_child("tiles");
            const pugi::xml_node node = Put(place, element == "cell" ? "copy" : element, field);
            if (element == "cell") Set(node, "of", info.TemplateName());
        } else {
            AddComponent(field, info);
        }
        times_ = 1;
    }

    // What a list's cells are, by their names: the cells of "AllianceGiftUi" are "AllianceGiftCellInfo".
    const ClassInfo* CellOf(const Member& field) const {
        const ClassInfo* best = nullptr;
        int bestLikeness = 0;
        for (const ClassInfo* info : ClassInfo::All()) {
            if (!(*info)->create || theme_.FindKindFor(*info).element != "cell") continue;
            const Words own = WordsOf(info_.Name()), other = WordsOf(info->Name());
            const auto common = std::mismatch(own.begin(), own.end(), other.begin(), other.end()).first - own.begin();
            const int likeness = 2 * static_cast<int>(common) + Likeness(field.name, info->Name());
            if (likeness <= bestLikeness) continue;
            best = info;
            bestLikeness = likeness;
        }
        return best;
    }

    // Tabs are served by one operation that takes their number, or by one for each of them.
    void AddTabs(const Member& field) {
        const auto add = [&](const std::string& label, const Member* call, const std::string& argument) {
            pugi::xml_node tab = Put(Group("tabs"), "tab", field);
            Set(tab, "text", label);
            if (call) Call(tab, "change", *call, argument);
            return tab;
        };
        const Member* common = FindCall(field, {&typeid(int)});
        bool isDone = false;
        if (!common || common->parameters.empty())
            for (const Member* call : ownCalls_)
                if (call->parameters.size() == 1 && *call->parameters[0] == typeid(bool) &&
                    !written_.contains(call->name))
                    isDone = static_cast<bool>(add(LabelOf(call->name), call, ""));
        if (!isDone) add("Tab {n+1}", common, common ? "({n})" : "").append_attribute("times") = kTabs;
    }

    // ---- Operations ----

    static bool Takes(const Member& call, const Types& values) {
        return call.parameters.size() == 1 && std::any_of(values.begin(), values.end(), [&](const auto* type) {
                   return *type == *call.parameters[0];
               });
    }

    // The operation that fits a control best: it takes the control's value or has a similar name. Nothing when no
    // such one is left.
    const Member* FindCall(const Member& field, const Types& values) const {
        const Member* best = nullptr;
        int bestLikeness = 0;
        for (const Member* call : calls_) {
            const bool takesValue = Takes(*call, values);
            if (written_.contains(call->name) || (!takesValue && !call->parameters.empty())) continue;
            const int likeness = 2 * Likeness(field.name, call->name) + (takesValue ? 1 : 0);
            if (likeness <= bestLikeness) continue;
            best = call;
            bestLikeness = likeness;
        }
        return best;
    }

    void AddCall(pugi::xml_node control, const char* event, const Member& field, const Types& values) {
        const Member* call = FindCall(field, values);
        if (call && Takes(*call, values)) Call(control, event, *call);
    }

    void Call(pugi::xml_node control, const char* event, const Member& call, const std::string& argument = "") {
        Set(control, event, std::string(call.name) + argument);
        written_.emplace(call.name);
    }

    const ClassInfo& info_;
    Theme& theme_;
    Theme::Shown shown_;   // what the class as a whole looks like
    bool isPart_ = false;  // of a window, which scrolls with it
    std::string inside_;   // begins the names of the elements that a cell is made of
    std::vector<const Member*> fields_, ownCalls_, calls_;
    std::set<std::string, std::less<>> written_;
    int times_ = 1;  // how often the field's element is repeated
    pugi::xml_document document_;
    pugi::xml_node content_, actions_;
};

std::string ElementOf(const FieldType& type) {
    return type.boundClass ? Theme::Current().FindKindFor(type.boundClass()).element : "";
}

}  // namespace

Ref<Template> PlainWindow::Make(const ClassInfo& info, const std::string& name) {
    Theme& theme = Theme::Current();
    std::string element = theme.FindKindFor(info).element;
    if (element == "cell" && IsTile(info)) element = "tile";
    const Ref<Template> kind = theme.FindKind(element);
    if (!kind || !kind->TakesChildren()) return nullptr;
    pugi::xml_document document;
    pugi::xml_node root = document.append_child(element.c_str());
    Set(root, "class", info.Name());
    if (kind->Opens("title")) Set(root, "title", LabelOf(info.Name()));
    if (kind->Opens("titleId"))
        for (const Member& member : info.Members())
            if (member.IsField() && ElementOf(*member.field) == "text" && HasAny(WordsOf(member.name), {"title"}) &&
                !root.attribute("titleId"))
                Set(root, "titleId", member.name);
    if (element == "window") {
        if (kPopupEndings.contains(WordsOf(name).back())) Set(root, "style", "popup");
        Writer writer(info, root);
        writer.Write();
        Set(root, "height", std::to_string(writer.Height()));
    }
    if (element == "tips") Set(root, "style", "tips");
    root.append_child("rest");
    return Template::Parse(Print(document), name + ".plain");
}

std::string PlainWindow::Describe(const ClassInfo& info, const pugi::xml_node& written) {
    return Writer(info, written).Write();
}

bool PlainWindow::IsTile(const ClassInfo& info) {
    int pictures = 0, texts = 0, others = 0;
    for (const Member& member : info.Members()) {
        if (!member.IsField()) {
            others += member.parameters.empty();
            continue;
        }
        const std::string element = ElementOf(*member.field);
        pictures += element == "image";
        texts += element == "text";
        others += !element.empty() && element != "image" && element != "text";
    }
    return pictures > 0 && texts <= 2 && others == 0;
}

}  // namespace engine

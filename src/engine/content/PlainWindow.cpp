#include "engine/content/PlainWindow.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/Bind.h"
#include "engine/content/Template.h"
#include "engine/content/Theme.h"
#include "engine/content/Words.h"

namespace engine {

namespace {

using Words = std::vector<std::string>;
using WordSet = std::set<std::string_view>;

constexpr std::ptrdiff_t kMostActions = 5;  // buttons in the bar at the bottom; more of them stand among the content
constexpr int kTexts = 4, kPictures = 5, kToggles = 4, kCells = 8;  // elements of a list

// They say what kind of thing a field is, not what it shows.
const WordSet kKindWords = {"li",        "txt",   "text",   "label", "img", "image",  "btn",  "button",
                            "go",        "obj",   "tf",     "m",     "ui",  "toggle", "tog",  "slider",
                            "input",     "field", "object", "win",   "tip", "tips",   "cell", "info",
                            "transform", "rect",  "window", "panel", "pnl", "view"};
const WordSet kCallWords = {"on", "click", "do", "btn", "button", "ui", "handler", "press", "event", "toggle"};
const WordSet kLongTexts = {"content", "desc", "description", "message", "detail", "notice", "rule", "introduce"};
// Objects that dress up a written window, and have nothing to say in a plain one.
const WordSet kOrnaments = {"bg",    "background", "line",   "mask",   "effect", "ef",    "fx",    "light",   "glow",
                            "root",  "parent",     "layout", "point",  "pos",    "frame", "area",  "content", "group",
                            "block", "arrow",      "select", "shadow", "star",   "lock",  "spine", "model"};
const WordSet kMarks = {"red", "dot", "redpoint", "reddot"};
// Different words for the same thing to do.
const std::map<std::string_view, std::string_view> kSynonyms = {
    {"gain", "get"},     {"receive", "get"},  {"claim", "get"},    {"take", "get"},     {"collect", "get"},
    {"exit", "close"},   {"back", "close"},   {"cancel", "close"}, {"cancle", "close"}, {"ok", "confirm"},
    {"sure", "confirm"}, {"yes", "confirm"},  {"purchase", "buy"}, {"plus", "add"},     {"increase", "add"},
    {"minus", "reduce"}, {"sub", "reduce"},   {"cut", "reduce"},   {"jump", "go"},      {"goto", "go"},
    {"help", "detail"},  {"choose", "select"}};

bool HasAny(const Words& words, const WordSet& wanted) {
    return std::any_of(words.begin(), words.end(), [&](const std::string& word) { return wanted.contains(word); });
}

Words Without(Words words, const WordSet& dropped) {
    const Words all = words;
    std::erase_if(words, [&](const std::string& word) { return dropped.contains(word); });
    return words.empty() ? all : words;
}

std::string LabelOf(std::string_view name) { return Sentence(Without(WordsOf(name), kKindWords)); }

bool IsText(const Member& member) {
    return member.IsField() && member.field->boundClass &&
           Theme::Current().FindKindFor(member.field->boundClass()).element == "text";
}

// Puts the elements of one class together.
class Writer {
public:
    Writer(const ClassInfo& info, const pugi::xml_node& written)
        : theme_(Theme::Current()), shown_(theme_.FindKindFor(info)), isCell_(shown_.element == "cell") {
        Collect(written);
        bool isOwn = true;  // not yet the base class that the theme's element stands for
        for (const ClassInfo* owner = &info; owner; owner = owner->Base()) {
            isOwn &= owner != shown_.base;
            for (const Member& member : owner->Members()) {
                if (!member.IsField()) calls_.push_back(&member);
                if (isOwn) (member.IsField() ? fields_ : ownCalls_).push_back(&member);
            }
        }
    }

    std::string Write() {
        pugi::xml_node all = document_.append_child("plain");
        content_ = isCell_ ? all : all.append_child("content");
        if (isCell_)
            for (const char* group : {"icons", "lines", "toggles", "marks"}) all.append_child(group);
        actions_ = all.append_child(isCell_ ? "tools" : "actions");
        for (const Member* field : fields_)
            if (!written_.contains(field->name)) Add(*field);
        for (const Member* call : ownCalls_)
            if (call->parameters.empty() && !written_.contains(call->name)) AddButton(nullptr, call);
        for (pugi::xml_node group = all.first_child(), next; group; group = next) {
            next = group.next_sibling();
            if (!group.first_child() && !group.first_attribute()) all.remove_child(group);
        }
        std::ostringstream text;
        document_.print(text, " ");
        return text.str();
    }

private:
    // What the written part of the template fills and calls already.
    void Collect(const pugi::xml_node& node) {
        for (const pugi::xml_attribute attribute : node.attributes())
            for (const std::string_view piece : Pieces(attribute.value())) written_.insert(std::string(piece));
        for (const pugi::xml_node child : node.children()) Collect(child);
    }

    static std::vector<std::string_view> Pieces(std::string_view text) {
        std::vector<std::string_view> pieces;
        while (!text.empty()) {
            const size_t end = std::min(text.find_first_of("(); ,"), text.size());
            if (end > 0) pieces.push_back(text.substr(0, end));
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        return pieces;
    }

    void Add(const Member& field) {
        const FieldType& type = *field.field;
        if (type.kind == FieldType::Kind::Object) AddObject(field);
        if (type.kind == FieldType::Kind::Component && type.boundClass) AddComponent(field, type.boundClass(), 1);
        if (type.kind == FieldType::Kind::List && type.element->kind == FieldType::Kind::Component &&
            type.element->boundClass)
            AddList(field, type.element->boundClass());
    }

    // Things of one kind stand together, but none moves past a section.
    pugi::xml_node Group(const char* name) {
        for (pugi::xml_node group = content_.last_child(); group; group = group.previous_sibling()) {
            if (group.name() == std::string_view(name)) return group;
            if (group.name() == std::string_view("section") || group.name() == std::string_view("paragraph")) break;
        }
        return content_.append_child(name);
    }

    pugi::xml_node Put(pugi::xml_node parent, const std::string& element, const Member& field) {
        pugi::xml_node node = parent.append_child(element.c_str());
        node.append_attribute("id") = std::string(field.name).c_str();
        return node;
    }

    void AddObject(const Member& field) {
        const Words words = WordsOf(field.name);
        if (HasAny(words, {"btn", "button"})) return AddButton(&field, FindCall(field, {}));
        if (HasAny(words, kMarks)) {
            Put(Group("marks"), "mark", field);
        } else if (HasAny(words, kOrnaments)) {
            Put(content_, "ornament", field);
        } else {
            Put(Group("marks"), "badge", field).append_attribute("text") = LabelOf(field.name).c_str();
        }
    }

    void AddButton(const Member* field, const Member* call) {
        const bool isFull = !isCell_ && std::distance(actions_.begin(), actions_.end()) >= kMostActions;
        pugi::xml_node button = (isFull ? Group("tools") : actions_).append_child("button");
        const std::string name(field ? field->name : call->name);
        button.append_attribute(field ? "id" : "name") = name.c_str();
        button.append_attribute("text") = Sentence(Without(Without(WordsOf(name), kCallWords), kKindWords)).c_str();
        if (call) Call(button, "click", *call);
    }

    void Call(pugi::xml_node control, const char* event, const Member& call, const std::string& arguments = "") {
        control.append_attribute(event) = (std::string(call.name) + arguments).c_str();
        written_.insert(std::string(call.name));
    }

    // The operation that fits a control best by its name; nothing when none has anything in common with it.
    const Member* FindCall(const Member& field, std::initializer_list<const std::type_info*> parameters) const {
        const WordSet wanted = Meaning(field.name);
        const Member* best = nullptr;
        size_t bestScore = 0;
        for (const Member* call : calls_) {
            if (written_.contains(call->name)) continue;
            const bool fits = std::equal(call->parameters.begin(), call->parameters.end(), parameters.begin(),
                                         parameters.end(), [](const auto* a, const auto* b) { return *a == *b; });
            if (!fits && !call->parameters.empty()) continue;
            size_t score = 0;
            for (const std::string_view word : Meaning(call->name)) score += wanted.contains(word) ? 1 : 0;
            if (score <= bestScore) continue;
            best = call;
            bestScore = score;
        }
        return best;
    }

    // The words that tell what something is about, each in its usual form. They point into `words_`.
    WordSet Meaning(std::string_view name) const {
        WordSet meaning;
        for (const std::string& word : Without(WordsOf(name), kCallWords)) {
            const auto usual = kSynonyms.find(word);
            meaning.insert(usual == kSynonyms.end() ? *words_.insert(word).first : usual->second);
        }
        return meaning;
    }

    void AddComponent(const Member& field, const ClassInfo& info, int times) {
        const auto [element, base] = theme_.FindKindFor(info);
        if (element == "button") return AddButton(&field, FindCall(field, {}));
        const Words words = WordsOf(field.name);
        const std::string label = LabelOf(field.name);
        const bool isSeen = !element.empty() && (element != "image" || !HasAny(words, kOrnaments));
        pugi::xml_node node;
        if (!isSeen) {  // a layout or a behaviour works all the same
            node = Put(content_, "ornament", field);
        } else if (theme_.FindKind(element)->TakesChildren()) {
            node = Put(Labelled("section", label), "copy", field);
            node.append_attribute("of") = std::string(info.TemplateName()).c_str();
        } else if (element == "text" && HasAny(words, kLongTexts) && !isCell_) {
            node = Put(content_, "paragraph", field);
        } else if (element == "text") {
            node = Put(isCell_ ? Group("lines") : Labelled("fact", label), element, field);
        } else if (element == "image") {
            node = Put(isCell_ ? Group("icons") : Labelled("picture", label), element, field);
        } else if (element == "toggle") {
            node = Put(Group("toggles"), element, field);
            node.append_attribute("text") = label.c_str();
            if (const Member* call = FindCall(field, {&typeid(bool)})) Call(node, "change", *call);
        } else {
            node = Put(Labelled("control", label), element, field);
            AddChange(node, field);
        }
        if (!isSeen || (&info != base && !node.attribute("of"))) node.append_attribute("class") = info.Name().c_str();
        if (times > 1) node.append_attribute("times") = times;
    }

    // An input field reports when typing ends, other controls when their value changes.
    void AddChange(pugi::xml_node control, const Member& field) {
        if (control.name() == std::string_view("input")) {
            if (const Member* call = FindCall(field, {&typeid(std::string)})) Call(control, "end", *call);
        } else if (const Member* call = FindCall(field, {&typeid(float)})) {
            Call(control, "change", *call);
        }
    }

    // "fact" stands in the group "facts", and so on; a section stands for itself.
    pugi::xml_node Labelled(const std::string& element, const std::string& label) {
        const pugi::xml_node parent = element == "section" ? content_ : Group((element + "s").c_str());
        pugi::xml_node node = pugi::xml_node(parent).append_child(element.c_str());
        node.append_attribute("text") = label.c_str();
        return node;
    }

    void AddList(const Member& field, const ClassInfo& info) {
        const std::string element = theme_.FindKindFor(info).element;
        if (element == "toggle") return AddToggles(field);
        AddComponent(field, info, element == "text" ? kTexts : element == "image" ? kPictures : kCells);
    }

    // A row of tabs is served by one operation that takes the number, or by one for each tab.
    void AddToggles(const Member& field) {
        pugi::xml_node group = Group("toggles");
        if (const Member* call = FindCall(field, {&typeid(int)}); call && !call->parameters.empty()) {
            pugi::xml_node toggle = Put(group, "toggle", field);
            toggle.append_attribute("times") = kToggles;
            toggle.append_attribute("text") = (LabelOf(field.name) + " {n}").c_str();
            return Call(toggle, "change", *call, "({n})");
        }
        for (const Member* call : ownCalls_) {
            if (call->parameters.size() != 1 || *call->parameters[0] != typeid(bool) || written_.contains(call->name))
                continue;
            pugi::xml_node toggle = Put(group, "toggle", field);
            toggle.append_attribute("text") = Sentence(Without(WordsOf(call->name), kCallWords)).c_str();
            Call(toggle, "change", *call);
        }
        if (group.first_child()) return;
        pugi::xml_node toggle = Put(group, "toggle", field);
        toggle.append_attribute("times") = kToggles;
    }

    Theme& theme_;
    Theme::Shown shown_;  // what the class as a whole looks like
    bool isCell_;
    std::vector<const Member*> fields_, ownCalls_, calls_;
    std::set<std::string, std::less<>> written_;
    mutable std::set<std::string> words_;
    pugi::xml_document document_;
    pugi::xml_node content_, actions_;
};

}  // namespace

Ref<Template> PlainWindow::Make(const ClassInfo& info, const std::string& name) {
    Theme& theme = Theme::Current();
    const std::string element = theme.FindKindFor(info).element;
    const Ref<Template> kind = theme.FindKind(element);
    if (!kind || !kind->TakesChildren()) return nullptr;
    pugi::xml_document document;
    pugi::xml_node root = document.append_child(element.c_str());
    root.append_attribute("class") = info.Name().c_str();
    if (kind->Opens("title")) root.append_attribute("title") = LabelOf(info.Name()).c_str();
    if (kind->Opens("titleId"))
        for (const Member& member : info.Members())
            if (IsText(member) && HasAny(WordsOf(member.name), {"title"}) && !root.attribute("titleId"))
                root.append_attribute("titleId") = std::string(member.name).c_str();
    root.append_child("rest");
    std::ostringstream text;
    document.print(text, " ");
    return Template::Parse(text.str(), name + ".plain");
}

std::string PlainWindow::Describe(const ClassInfo& info, const pugi::xml_node& written) {
    return Writer(info, written).Write();
}

}  // namespace engine

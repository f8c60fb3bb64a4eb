/*
 * Turns an XML file into an AnimatorController and finds its states and parameters by name. The
 * reader goes over the file in passes, because later parts refer to earlier ones: first the clips,
 * then the names of the states, then the declared parameters, and last the contents of the states
 * with their transitions. References to states and parameters are stored as indexes, those to
 * clips as pointers. A mistake in a transition or behaviour is reported and costs only that
 * element.
 */
#include "engine/motion/AnimatorController.h"

#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"
#include "engine/motion/ClipReader.h"
#include "engine/motion/StateBehaviour.h"

namespace engine {

using Parameter = AnimatorController::Parameter;
using Condition = AnimatorController::Condition;

static const bool controllersAreKnown = Assets::Teach<AnimatorController>({
    .word = "animator",
    .suffixes = {".xml"},
    .folders = {"motion/"},
    .read = [](const AssetFile& file) { return AnimatorController::Parse(file.Text(), file.name); },
    .isUsual = false,
});

// The parameter's value stands on the left: `speed > 0.5` holds for 0.6 but not for 0.5. Bools are
// compared as 0 and 1.
bool Condition::Holds(double now) const {
    switch (test) {
        case Test::Equal: return now == value;
        case Test::NotEqual: return now != value;
        case Test::Above: return now > value;
        default: return now < value;
    }
}

// Returns -1 for an unknown name. If two states share a name, the first one is found.
int AnimatorController::FindState(std::string_view name) const {
    for (size_t i = 0; i < states_.size(); ++i)
        if (states_[i].name == name) return static_cast<int>(i);
    return -1;
}

int AnimatorController::FindParameter(std::string_view name) const {
    for (size_t i = 0; i < parameters_.size(); ++i)
        if (parameters_[i].name == name) return static_cast<int>(i);
    return -1;
}

// Reads the file of an AnimatorController.
class ControllerReader {
public:
    ControllerReader(const XmlFile& file, AnimatorController& result) : file_(file), result_(result) {}

    void Read() {
        const pugi::xml_node root = file_.Root();
        // `FindClip` hands out pointers into `clips_`, so this list must be complete before a
        // state is read and must not grow afterwards.
        result_.clips_ = ReadClips(file_, root);
        if (const std::string_view name = root.attribute("clips").value(); !name.empty())
            result_.sharedClips_ = Assets::Current().Get<ClipSet>(name);
        // Creates all states by name before their contents are read, so that a transition can lead
        // to a state further down in the file.
        for (const pugi::xml_node node : root.children("state"))
            result_.states_.emplace_back().name = node.attribute("name").value();
        // Declared parameters must come before the states. Otherwise the first use in a state
        // would add the parameter with a default start, and `FindParameter` would never reach the
        // declared one behind it.
        for (const pugi::xml_node node : root.children()) {
            const std::string_view name = node.name();
            if (name == "bool") AddParameter(node, Parameter::Kind::Bool);
            if (name == "int") AddParameter(node, Parameter::Kind::Integer);
            if (name == "float") AddParameter(node, Parameter::Kind::Float);
        }
        // Counts only the `state` elements, in the same order as above, so that each meets the
        // entry made for it.
        size_t number = 0;
        for (const pugi::xml_node node : root.children()) {
            const std::string_view name = node.name();
            if (name == "state") ReadState(node, result_.states_[number++]);
            if (name == "any") Try(node, [&] { result_.fromAny_.push_back(ReadTransition(node)); });
        }
        // The controller is still returned, but `Animator::Prepare` refuses one without states.
        if (result_.states_.empty()) file_.Report(root, "it has no states");
    }

private:
    // Runs one step of reading and reports its exception at the node, so that reading can go on. A
    // transition is added only once it is complete, but parameters that its conditions introduced
    // before the mistake remain.
    template <class Step>
    void Try(const pugi::xml_node& node, const Step& step) const {
        try {
            step();
        } catch (const std::exception& mistake) {
            file_.Report(node, mistake.what());
        }
    }

    void AddParameter(const pugi::xml_node& node, Parameter::Kind kind) {
        // Without this attribute, the parameter starts as false or 0, unlike a number that is only
        // used and never declared, which starts at 1.
        const auto value = node.attribute("value");
        const double start = kind == Parameter::Kind::Bool ? value.as_bool() : value.as_double();
        result_.parameters_.push_back({node.attribute("name").value(), kind, start});
    }

    // Returns the index of a parameter, and adds the parameter if it is new. So a parameter needs no element of its
    // own: its kind follows from where it is used.
    size_t ParameterNamed(std::string_view name, Parameter::Kind kind) {
        const int found = result_.FindParameter(name);
        if (found >= 0) return static_cast<size_t>(found);
        // A number starts at 1, so that a speed parameter leaves the speed as it is until the game
        // sets it. As a consequence, an undeclared `speed > 0.5` holds from the start.
        result_.parameters_.push_back({std::string(name), kind, kind == Parameter::Kind::Bool ? 0. : 1.});
        return result_.parameters_.size() - 1;
    }

    void ReadState(const pugi::xml_node& node, AnimatorController::State& state) {
        // If the clip is unknown, the state remains without one, so the indexes of the other
        // states don't shift.
        Try(node, [&] {
            if (const std::string_view clip = node.attribute("clip").value(); !clip.empty())
                state.clip = FindClip(clip);
        });
        if (const std::string_view speed = node.attribute("speed").value(); !speed.empty()) {
            // A letter at the start means the name of a parameter, anything else a number: `pace`
            // is looked up, `-1.5` is read. The cast is needed because `std::isalpha` is undefined
            // for negative characters.
            if (std::isalpha(static_cast<unsigned char>(speed[0])))
                state.speedParameter = static_cast<int>(ParameterNamed(speed, Parameter::Kind::Float));
            else
                Try(node, [&] { state.speed = ReadNumber(speed); });
        }
        for (const pugi::xml_node child : node.children()) {
            // Passes over comments and text between the elements.
            if (child.type() != pugi::node_element) continue;
            Try(child, [&] {
                // The name of any other element is taken as the class of a behaviour, so a
                // misspelt `to` is reported as an unknown class.
                if (child.name() == std::string_view("to"))
                    state.transitions.push_back(ReadTransition(child));
                else
                    state.behaviours.push_back(ReadBehaviour(child));
            });
        }
    }

    // The file's own clips win over shared ones of the same name.
    const AnimationClip* FindClip(std::string_view name) const {
        for (const AnimationClip& clip : result_.clips_)
            if (clip.name == name) return &clip;
        const AnimationClip* shared = result_.sharedClips_ ? result_.sharedClips_->Find(name) : nullptr;
        if (!shared) throw Mistake(fmt::format("there is no clip {}", name));
        return shared;
    }

    AnimatorController::Transition ReadTransition(const pugi::xml_node& node) {
        AnimatorController::Transition transition;
        const std::string_view to = node.attribute("state").value();
        const int state = result_.FindState(to);
        if (state < 0) throw Mistake(fmt::format("there is no state {}", to));
        transition.to = static_cast<size_t>(state);
        for (const std::string_view piece : Split(node.attribute("if").value(), ","))
            transition.conditions.push_back(ReadCondition(piece));
        // If the file gives neither a condition nor a time, the transition waits until the state's clip has ended.
        transition.at = node.attribute("at").as_float(transition.conditions.empty() ? 1.f : 0.f);
        transition.blend = node.attribute("blend").as_float(transition.blend);
        return transition;
    }

    // Reads a condition such as "run", "!run", "idle_state = 2" or "speed > 0.5".
    Condition ReadCondition(std::string_view text) {
        const size_t sign = text.find_first_of("=<>");
        if (sign == std::string_view::npos) {
            const bool isNegated = text.starts_with('!');
            // `isNegated` also serves as the number of characters to cut off, 0 or 1. So `run`
            // becomes "run is not 0", and `!run` becomes "run is 0".
            const size_t parameter = ParameterNamed(Trim(text.substr(isNegated)), Parameter::Kind::Bool);
            return {parameter, isNegated ? Condition::Test::Equal : Condition::Test::NotEqual, 0};
        }
        // The kind matters only if the parameter is new; one declared as `int` keeps its kind.
        const size_t parameter = ParameterNamed(Trim(text.substr(0, sign)), Parameter::Kind::Float);
        const Condition::Test test = text[sign] == '='   ? Condition::Test::Equal
                                     : text[sign] == '>' ? Condition::Test::Above
                                                         : Condition::Test::Below;
        return {parameter, test, ReadNumber(text.substr(sign + 1))};
    }

    // Returns a function instead of a behaviour, because animators can share a controller and each
    // needs behaviours of its own. `Animator::Prepare` calls it.
    static std::function<std::unique_ptr<StateBehaviour>()> ReadBehaviour(const pugi::xml_node& node) {
        const ClassInfo* info = ClassInfo::Find(node.name());
        if (!info || !(*info)->create) throw Mistake(fmt::format("there is no class {}", node.name()));
        // Copies the attributes into strings, because the function runs again long after the XML
        // document is gone.
        std::vector<std::pair<std::string, std::string>> fields;
        for (const pugi::xml_attribute attribute : node.attributes())
            fields.emplace_back(attribute.name(), attribute.value());
        const auto make = [info, fields = std::move(fields)] {
            std::unique_ptr<Object> made(static_cast<Object*>((*info)->create()));
            // If the cast fails, `made` still owns the object and deletes it.
            std::unique_ptr<StateBehaviour> behaviour(dynamic_cast<StateBehaviour*>(made.get()));
            if (!behaviour) throw Mistake(info->Name() + " is no StateBehaviour");
            // Leaves `behaviour` as the only owner. This must come before the fields are filled,
            // because an exception there would otherwise delete the object twice.
            made.release();
            for (const auto& [name, value] : fields) FillField(behaviour.get(), *info, name, value);
            return behaviour;
        };
        make();  // creates one behaviour now, so that mistakes are reported with their line
        return make;
    }

    // Both are only borrowed, so a reader must not outlive them.
    const XmlFile& file_;
    AnimatorController& result_;
};

Ref<AnimatorController> AnimatorController::Parse(std::string_view xml, const std::string& file) {
    const XmlFile source(file, xml);
    auto controller = MakeRef<AnimatorController>();
    ControllerReader(source, *controller).Read();
    return controller;
}

}  // namespace engine

/*
 * Turns the clip elements of an XML file into AnimationClips. Children such as move or color
 * become tracks of sorted keys, while sound and call become cues. The functions that read a value
 * throw a Mistake if its text is wrong; ReadClip catches it for each child, reports it and goes
 * on, so one bad track doesn't cost the whole clip.
 */
#include "engine/motion/ClipReader.h"

#include <pugixml.hpp>

#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

using Kind = ClipTrack::Kind;

Vector4 ReadKeyValue(Kind kind, std::string_view text) {
    // Words other than "on" and "off" are left to ReadBool. All four numbers become 1 or 0, of
    // which PartPose::Add compares the first with 0.5.
    if (kind == Kind::Active) return Vector4(text == "on" || (text != "off" && ReadBool(text)));
    std::vector<float> numbers = ReadNumbers(text);
    const size_t wanted = kind == Kind::Color ? 4 : 3;
    // A single number is the factor for all axes.
    if (kind == Kind::Scale && numbers.size() == 1) numbers.resize(3, numbers[0]);
    // A single number changes only the opacity.
    if (kind == Kind::Color && numbers.size() == 1) numbers = {1, 1, 1, numbers[0]};
    if (numbers.empty() || numbers.size() > wanted)
        throw Mistake(fmt::format("\"{}\" should be {} numbers", text, wanted));
    // Missing numbers get the value that changes nothing: 0 for a distance or an angle, 1 for a
    // factor or the opacity. So the move "0 2" becomes 0 2 0 0, and the colour "1 0 0" is opaque.
    numbers.resize(4, kind == Kind::Move || kind == Kind::Turn || kind == Kind::Pose ? 0.f : 1.f);
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

// Reads keys such as "0: 0 0 0; 0.5: 0 1 0".
std::vector<ClipTrack::Key> ReadKeys(Kind kind, std::string_view text) {
    std::vector<ClipTrack::Key> keys;
    for (const std::string_view piece : Split(text, ";")) {
        const size_t colon = piece.find(':');
        if (colon == std::string_view::npos) throw Mistake(fmt::format("\"{}\" lacks its time: \"0.5: …\"", piece));
        keys.push_back({ReadNumber(piece.substr(0, colon)), ReadKeyValue(kind, Trim(piece.substr(colon + 1)))});
    }
    // ReadClip takes the last key of each track without a check, so an empty track must not get
    // that far.
    if (keys.empty()) throw Mistake("it has no keys");
    // The keys may be written in any order. After sorting, the last one is the latest, on which
    // ReadClip relies for the length; keys with the same time stay in their written order.
    std::stable_sort(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
    return keys;
}

ClipTrack ReadTrack(const pugi::xml_node& node, Kind kind) {
    ClipTrack track;
    track.kind = kind;
    track.keys = ReadKeys(kind, node.attribute("keys").value());
    if (const auto ease = node.attribute("ease"))
        track.ease = ReadSetting(FieldTypeOf<Ease>(), ease.value()).value.As<Ease>();
    return track;
}

// Reads sound and call elements alike: `name` gives the sound and `do` gives the calls, so one cue
// can have both.
ClipCue ReadCue(const pugi::xml_node& node) {
    ClipCue cue;
    cue.time = ReadNumber(node.attribute("at").value());
    cue.sound = node.attribute("name").value();
    for (const TemplateSetting& call : ReadCalls(node.attribute("do").value())) {
        BoundCall& bound = cue.calls.emplace_back();
        bound.operation = call.name;
        for (const TemplateSetting& argument : call.inner) {
            if (argument.kind != TemplateSetting::Kind::Value)
                throw Mistake("a clip can hand on only numbers and texts");
            bound.arguments.push_back(argument.value);
        }
    }
    return cue;
}

void ReadPart(const pugi::xml_node& node, AnimationClip& clip) {
    static const std::map<std::string_view, Kind> kinds = {{"move", Kind::Move},   {"turn", Kind::Turn},
                                                           {"pose", Kind::Pose},   {"scale", Kind::Scale},
                                                           {"color", Kind::Color}, {"active", Kind::Active}};
    const std::string_view name = node.name();
    if (name == "sound" || name == "call") {
        clip.cues.push_back(ReadCue(node));
        return;
    }
    const auto kind = kinds.find(name);
    if (kind == kinds.end()) throw Mistake(fmt::format("a clip knows no <{}>", name));
    // The track joins the clip only after it was read completely, so a mistake in its keys leaves
    // no half-filled track behind.
    ClipTrack track = ReadTrack(node, kind->second);
    track.part = node.attribute("part").value();
    clip.tracks.push_back(std::move(track));
}

AnimationClip ReadClip(const XmlFile& file, const pugi::xml_node& node) {
    AnimationClip clip;
    clip.name = node.attribute("name").value();
    clip.isLoop = node.attribute("loop").as_bool();
    for (const pugi::xml_node part : node.children()) {
        if (part.type() != pugi::node_element) continue;
        try {
            ReadPart(part, clip);
        } catch (const std::exception& mistake) {
            file.Report(part, mistake.what());
        }
    }
    // Without a `length`, the clip ends with its latest key: tracks that end at 0.5 and 0.8 give
    // 0.8. Cues don't count, so a clip that has only cues needs the attribute.
    float last = 0;
    for (const ClipTrack& track : clip.tracks) last = std::max(last, track.keys.back().time);
    clip.length = node.attribute("length").as_float(last);
    if (clip.length > 0) return clip;
    file.Report(node, fmt::format("the clip {} needs a length", clip.name));
    // The length is a divisor in ClipMixer::IsPassed and ClipPlayer::NormalisedTime, so it has to
    // be above 0 even after a mistake.
    clip.length = 1;
    return clip;
}

}  // namespace

std::vector<AnimationClip> ReadClips(const XmlFile& file, const pugi::xml_node& parent) {
    std::vector<AnimationClip> clips;
    for (const pugi::xml_node node : parent.children("clip")) clips.push_back(ReadClip(file, node));
    return clips;
}

}  // namespace engine

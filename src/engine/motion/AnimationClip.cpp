/*
 * Makes sets of clips known to `Assets`, finds clips by name, and computes a track's value at a
 * time from the keys around it.
 */
#include "engine/motion/AnimationClip.h"

#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/XmlFile.h"
#include "engine/motion/ClipReader.h"

namespace engine {

static const bool known = Assets::Teach<ClipSet>({
    .word = "set of clips",
    .suffixes = {".xml"},
    .folders = {"motion/"},
    .read = [](const AssetFile& file) { return ClipSet::Parse(file.Text(), file.name); },
    .isUsual = false,
});

Vector4 AnimationClip::ValueAt(const ClipTrack& track, float time) const {
    const std::vector<ClipTrack::Key>& keys = track.keys;
    // Brings the time into one round, even if it is negative: with a length of 2, 5 becomes 1 and
    // -0.5 becomes 1.5.
    if (isLoop) time -= std::floor(time / length) * length;
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    const bool isSudden = track.kind == ClipTrack::Kind::Active;
    if (next > 0 && (isSudden || keys.size() == 1)) return keys[next - 1].value;

    ClipTrack::Key from = next > 0 ? keys[next - 1] : keys.front(), to = next < keys.size() ? keys[next] : keys.back();
    // In a loop, the last key also counts one length earlier: with keys at 0.5 and 1.5 and a
    // length of 2, the time 0.25 lies between -0.5 and 0.5, at part 0.75.
    if (isLoop && next == 0) from = {keys.back().time - length, keys.back().value};
    if (isLoop && next == keys.size()) to = {keys.front().time + length, keys.front().value};
    // Outside the keys of a clip that doesn't loop, both ends are the same key, and the division
    // below would be by 0.
    if (isSudden || to.time <= from.time) return from.value;
    const double part = Eased(track.ease, (time - from.time) / (to.time - from.time));
    return from.value + (to.value - from.value) * static_cast<float>(part);
}

const AnimationClip* ClipSet::Find(std::string_view name) const {
    const auto found = std::find_if(clips_.begin(), clips_.end(), [&](const auto& clip) { return clip.name == name; });
    return found == clips_.end() ? nullptr : &*found;
}

Ref<ClipSet> ClipSet::Parse(std::string_view xml, const std::string& file) {
    const XmlFile source(file, xml);
    auto set = MakeRef<ClipSet>();
    set->clips_ = ReadClips(source, source.Root());
    return set;
}

}  // namespace engine

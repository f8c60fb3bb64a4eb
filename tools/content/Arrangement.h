#pragma once

struct SoundLook;
struct SoundPart;

// Returns the parts of music, and more of them that join its sections. Where many voices begin or end at one beat, some
// accompany a bar longer or begin a bar early, softly, and one tune holds its last note until the next section.
std::vector<SoundPart> JoinSections(const SoundLook& look);

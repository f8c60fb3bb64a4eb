#pragma once

// Looks at the screen as a player would, and tells what is wrong with it: texts that lie over each other, are cut off,
// too small, larger than their room or hardly readable, pictures out of shape, and grounds that end beside a notch.
// Without a picture it does not judge colours.
std::vector<std::string> FindFaults(const Ref<Texture>& picture);

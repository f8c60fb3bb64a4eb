#pragma once

// Keeps the punctuation at the end of the words in place, even if the words run in another direction than their line: a
// name in an Arabic text is "Dara!", not "!Dara".
std::string KeepEnd(std::string_view words);

#pragma once
#include <string>
#include <vector>

struct DescribedTable;

// What the content service offers to apps that are installed already. docs/content.md shows the folder.

// Bundles of what the game loads. The first version only lists what the app is delivered with. Whenever something
// differs from the newest version in the folder, that becomes a new one; it lists what has changed since the first.
// Returns the newest version.
uint32_t WriteBundles(const std::string& assets, const std::string& package, const std::string& folder);

// Tables and languages.
void WriteOtherDownloads(const std::vector<DescribedTable>& tables, const std::string& assets,
                         const std::string& folder);

// The manifest of an app with everything built in: it has no bundles.
void WritePackagedManifest(const std::string& package);

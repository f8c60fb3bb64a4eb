#pragma once
#include <string>
#include <vector>

struct DescribedTable;

// What the content service offers to apps that are installed already. docs/content.md shows the folder.

// Bundles of all that is loaded by a path: windows, cells, models, materials, and the package's sounds. If anything
// has changed since the newest version in the folder, that becomes a new version. Returns the newest one.
uint32_t WriteBundles(const std::string& assets, const std::string& package, const std::string& folder);

// Tables, languages and videos.
void WriteOtherDownloads(const std::vector<DescribedTable>& tables, const std::string& assets,
                         const std::string& folder);

// The manifest of an app that was delivered with everything built in: later ones are compared with it.
void WritePackagedManifest(const std::string& package);

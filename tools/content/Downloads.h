#pragma once

struct DescribedTable;

// These functions write what the content service offers to installed apps. docs/content.md describes the folder.

// Writes the bundles of the game's content. The first version only lists the content that apps are delivered with. If
// the content differs from the newest version in the folder, a further version is written. It lists everything that has
// changed since the first one. Returns the newest version.
uint32_t WriteBundles(const std::string& assets, const std::string& package, const std::string& folder);

// Writes the tables and languages.
void WriteOtherDownloads(const std::vector<DescribedTable>& tables, const std::string& assets,
                         const std::string& folder);

// Writes the manifest of an app that has everything built in: it lists no bundles.
void WritePackagedManifest(const std::string& package);

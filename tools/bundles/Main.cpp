/*
 * Builds two forms of the game's content from the groups: one in MADE that ships everything, and
 * one in ONLINE that is split between game and server. Run reads all groups first, then writes the
 * groups and catalogues for MADE. For ONLINE it packs the groups that are not local, links the
 * remaining content into the game's folder and writes catalogues that name the packed bundles.
 * ONLINE is deleted and built anew, while an error ends the program with what was written so far.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>

#include "Group.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

namespace {
const std::string Version = "v1";  // the game's ContentSettings have the same
const std::pair<const char*, const char*> Catalogues[] = {
    {"ItemPack", "catalog_main"}, {"Feature", "catalog_feature"}, {"Rescue", "catalog_rescue"}};

// The catalogue of all groups of that kind, as JSON. Those with a bundle in `packed` get an address for the download.
std::string Catalogue(const std::vector<Group>& groups, const std::string& kind,
                      const std::map<std::string, std::string>& packed) {
  Json catalogue{{"Bundles", Json::array()}, {"Assets", Json::object()}};
  for (const Group& group : groups) {
    if (group.Catalogue != kind) continue;
    const auto bundle = packed.find(group.Bundle);
    const bool isRemote = bundle != packed.end();
    // A group without a bundle is hashed by its information instead, so it still gets a key.
    const std::string hash = Md5(isRemote ? bundle->second : group.Info.dump());
    // Run names the bundle's file on the server by the same rule; the two must change together.
    const std::string key = group.Bundle + "_" + hash + ".bundle";
    catalogue["Bundles"].push_back({{"PrimaryKey", key},
                                    {"InternalId", isRemote ? "Android/" + Version + "/" + key : ""},
                                    {"BundleName", group.Bundle},
                                    {"Hash", hash},
                                    {"BundleSize", isRemote ? bundle->second.size() : 0},
                                    {"Dependencies", group.Needs}});
    // Both the group's own name and the references of its assets lead to the bundle.
    catalogue["Assets"][group.Name] = group.Bundle;
    for (const Json& asset : group.Info["AssetGroup"])
      catalogue["Assets"][std::string(asset["AssetReference"])] = group.Bundle;
  }
  return catalogue.dump();
}

// Fills the folder `to` with links to the game's whole content, without these files.
void LinkContent(const std::vector<fs::path>& folders, const std::set<std::string>& without, const fs::path& to) {
  std::map<std::string, std::vector<fs::path>> places;  // of each name at the top
  for (const fs::path& root : folders)
    for (const auto& entry : fs::directory_iterator(root)) places[entry.path().filename()].push_back(entry.path());
  // The one that stays comes from the earliest folder that has "Levels".
  places["Levels"].resize(1);  // only the level files, not the sheets that they are made from
  // Run writes these two itself. Through a link, its catalogues for the online game would land in
  // the content that was made for the other one.
  for (const char* written : {"Groups", "EmbeddedCatalogs"}) places.erase(written);
  for (const auto& [top, all] : places) {
    // The first name from "Atlases/" on, in sorted order. If it does not begin with that text, no
    // file of the folder is left out.
    const auto lacks = without.lower_bound(top + "/");
    if (all.size() == 1 && (lacks == without.end() || !lacks->starts_with(top + "/"))) {
      fs::create_symlink(all.front(), to / top);  // one link for thousands of levels
      continue;
    }
    // A link to the whole folder would bring in the files to leave out, or hide those of the
    // second place. So real folders are made here and their files linked one by one.
    for (const fs::path& place : all)
      for (const auto& entry : fs::recursive_directory_iterator(place)) {
        const fs::path name = top / fs::relative(entry.path(), place);
        // A name that is linked already came from an earlier folder, which wins as it does in
        // Group::Read.
        if (!entry.is_regular_file() || without.contains(name.generic_string()) || fs::exists(to / name)) continue;
        fs::create_directories((to / name).parent_path());
        fs::create_symlink(entry.path(), to / name);
      }
  }
}

void Run(const fs::path& sources, const fs::path& made, const fs::path& online) {
  // The order counts: made files come before sources of the same name, and Group::Read looks for
  // things in the last folder.
  const std::vector<fs::path> folders{made, sources};
  std::vector<Group> groups;
  for (const auto& entry : fs::directory_iterator(sources / "Groups")) try {
      groups.push_back(Group::Read(entry.path(), folders));
    } catch (const std::exception& error) {
      throw std::runtime_error(entry.path().string() + ": " + error.what());
    }
  // Makes the order in the catalogues, and with it their hashes, independent of how the folder is
  // listed.
  std::ranges::sort(groups, {}, &Group::Name);

  // Without a content server, everything is shipped.
  fs::remove_all(made / "Groups");
  for (const Group& group : groups) WriteFile(made / "Groups" / (group.Name + ".json"), group.Info.dump());
  for (const auto& [kind, name] : Catalogues)
    WriteFile(made / "EmbeddedCatalogs" / (std::string(name) + ".json"), Catalogue(groups, kind, {}));

  // With a content server, the game ships only its local groups.
  fs::remove_all(online);
  const fs::path game = online / "game", server = online / "server/android";
  std::map<std::string, std::string> packed;
  std::set<std::string> downloaded;
  for (const Group& group : groups) {
    if (group.IsLocal) {
      WriteFile(game / "Groups" / (group.Name + ".json"), group.Info.dump());
      continue;
    }
    const std::string& bundle = packed[group.Bundle] = group.Pack();
    WriteFile(server / "asset-bundles" / (group.Bundle + "_" + Md5(bundle) + ".bundle"), bundle);
    // What is in a bundle is not linked into the game's folder below.
    for (const Group::File& file : group.Files) downloaded.insert(file.Name);
  }
  // Without a local group nothing has made this folder yet, and links need it.
  fs::create_directories(game);
  LinkContent(folders, downloaded, game);
  for (const auto& [kind, name] : Catalogues) {
    // Server, hash and game get the very same text, so the hash fits both copies.
    const std::string catalogue = Catalogue(groups, kind, packed);
    WriteFile(server / "catalogs" / Version / (std::string(name) + ".json"), catalogue);
    WriteFile(server / "catalogs" / Version / (std::string(name) + ".hash"), Md5(catalogue));
    // The catalogue of features comes from the server alone.
    if (kind != std::string("Feature")) WriteFile(game / "EmbeddedCatalogs" / (std::string(name) + ".json"), catalogue);
  }
}
}  // namespace

int main(int count, char** words) {
  if (count != 4) {
    std::fputs("bundles SOURCES MADE ONLINE: from content/Groups and the content that is made already\n", stderr);
    return EXIT_FAILURE;
  }
  try {
    // A relative target would be looked up from the folder of the link, not from where the program
    // was started.
    Run(fs::absolute(words[1]), fs::absolute(words[2]), fs::absolute(words[3]));  // links need absolute paths
    return EXIT_SUCCESS;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "bundles: %s\n", error.what());
    return EXIT_FAILURE;
  }
}

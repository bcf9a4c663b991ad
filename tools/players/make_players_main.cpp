// make_players PLAYERS FOLDER: writes the players of assets/players.txt as their games would have
// uploaded them, with the listings of the server's scripts, into a folder of local replies.

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "data/unit_families.h"
#include "net/cloud_fields.h"

namespace {

struct Player {
  std::string code, name;
  int nation, family, level, stages, score, sharks;
};

std::vector<Player> readPlayers(const char* path) {
  std::vector<Player> players;
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    std::istringstream words(line);
    Player p;
    if (!line.starts_with('#') && words >> p.code >> p.name >> p.nation >> p.family >> p.level >>
                                      p.stages >> p.score >> p.sharks)
      players.push_back(p);
  }
  return players;
}

// The further a player has come, the more units he has; the later ones lag behind. His latest leads
// the deck. The others are the earlier ones, since no battle pays for eight of the dearest.
void setUnits(const Player& player, int family, XPlayerLevelIO* levels, XBattleSlot* deck) {
  const XUnitFamily& units = kUnitFamilies[family];
  const int owned = std::min(units.iCount, 4 + player.stages * units.iCount / 150);
  for (int unit = 0; unit < owned; ++unit) {
    const int level = std::max(player.level * (2 * owned - unit) / (2 * owned), 1);
    levels[unit].bBuy = 1;
    levels[unit].fLV = static_cast<float>(level);
    for (int part = 0; part < 3; ++part)
      levels[unit].XParts[part].fLV = static_cast<float>(std::min(level / 5, 5));
  }
  const int places = std::min(owned, 8), affordable = std::min(owned - 1, 16);
  deck[0] = {1, units.iFirstSlot + owned - 1};
  for (int slot = 1; slot < places; ++slot)
    deck[slot] = {1, units.iFirstSlot + (slot - 1) * affordable / (places - 1)};
}

std::string writePlayer(const Player& player, const std::string& code) {
  auto data = std::make_unique<XGameUploadDatas>();
  data->strUserID = code;
  data->strName = player.name;
  data->iVersion = 1;
  data->iProgress = player.stages;
  data->uiGold = 5000 * player.stages;
  data->uiGems = 40 * player.stages;
  data->uiBlackStone = player.stages;
  data->iNation = player.nation;
  data->iFamily = player.family;
  data->uiPVPScore = player.score;
  data->iOptionsExtEntry17 = player.sharks;
  data->uiParam00 = 100 * player.sharks;

  setUnits(player, kHeroes, data->tLevelHeroes, data->tSlotHeroes);
  if (player.family == kDroids) setUnits(player, kDroids, data->tLevelDroids, data->tSlotDroids);
  if (player.family == kBugs) setUnits(player, kBugs, data->tLevelBugs, data->tSlotBugs);
  if (player.family == kDevils) setUnits(player, kDevils, data->tLevelDevils, data->tSlotDevils);
  const auto parts = static_cast<float>(player.level / 2);
  for (int part = 0; part < 13; ++part) data->tLevelGame[part] = {.fLV = parts, .bBuy = 1};
  for (int ship = 0; ship <= player.stages / 50; ++ship) {
    data->tShipLevels[ship] = {.fLV = parts, .bBuy = 1};
    for (int part = 0; part < 5; ++part) data->tShipLevels[ship].XParts[part].fLV = parts;
  }
  for (int suit = 0; suit < player.stages / 20; ++suit)
    data->tEquipItems[suit] = {.bBuy = 1, .iLV = 1 + player.level / 10};
  for (int item = 0; item < player.stages / 30; ++item) data->tGamePairs[item] = {1, 1};
  return WriteCloudText(*data);
}

void write(const std::filesystem::path& path, const std::string& text) {
  std::filesystem::create_directories(path.parent_path());
  if (!(std::ofstream(path, std::ios::binary) << text << std::flush))
    throw std::filesystem::filesystem_error("cannot write", path, {errno, std::generic_category()});
}

// The last name of a listing doesn't count.
std::string writeListing(const std::vector<Player>& players, size_t count) {
  std::string listing;
  for (size_t i = 0; i <= count; ++i) listing += players[i % players.size()].code + ".txt/";
  return listing;
}

}  // namespace

int main(int count, char** arguments) try {
  const std::vector<Player> players =
      count == 3 ? readPlayers(arguments[1]) : std::vector<Player>();
  if (players.empty()) {
    std::fprintf(stderr, "usage: make_players PLAYERS FOLDER\n");
    return 2;
  }
  const std::filesystem::path out = arguments[2];
  for (const char* name : {"tarvolinupdate", "tarvolinpvp", "tarvolinshark", "tarvolinupload"})
    write(out / name / "_Read_GamePVP.php", writeListing(players, players.size()));
  for (const char* name : {"tarvolinupdate", "tarvolinpvp", "tarvolinshark"})
    for (const Player& player : players)
      write(out / name / (player.code + ".txt"), writePlayer(player, player.code));
  // Each place of a match draws from fifty names.
  write(out / "tarvolinupdate/_Read_File.php", writeListing(players, 250));
  // The lists are asked for after an upload.
  for (const char* name : {"tarvolinpvp", "tarvolinshark"})
    write(out / name / "_Create_File.php", "stored");
  // A backup to be loaded
  write(out / "tarvolinupload/sample.txt", writePlayer(players[3], "sample"));
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "make_players: %s\n", error.what());
  return 1;
}

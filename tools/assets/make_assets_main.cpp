// Writes the whole set of sample assets: make_assets DESCRIPTIONS OUT FONT
#include <SDL_image.h>

#include <cstdio>
#include <exception>
#include <map>

#include "art.h"
#include "battlefield.h"
#include "captions.h"
#include "glyphs.h"
#include "jobs.h"
#include "rig.h"
#include "scenery.h"
#include "ships.h"
#include "skins.h"
#include "sounds.h"
#include "texts.h"
#include "ui.h"
#include "units.h"
#include "words.h"

namespace {

void writeTexts(const std::filesystem::path& from, const std::filesystem::path& out,
                const Units& units) {
  static const std::map<std::string, int> nameTables = {
      {"hero", 42}, {"droid", 43}, {"bug", 44}, {"devil", 45}};
  Texts texts(from);
  for (const Unit& unit : units.all()) {
    auto table = nameTables.find(unit.family);
    if (table != nameTables.end())
      texts.add(table->second, unit.number - 1, unit.line.after("name", "-"));
  }
  texts.write(out);
}

}  // namespace

int main(int count, char** words) try {
  if (count != 4) {
    std::fputs("make_assets DESCRIPTIONS OUT FONT\n", stderr);
    return 1;
  }
  std::filesystem::path from = words[1], out = words[2];
  std::filesystem::create_directories(out);
  IMG_Init(IMG_INIT_PNG);
  Art art(from / "art");
  Rigs rigs(from / "rigs.txt", from / "poses.txt");
  Units units(from / "units.txt", art, rigs);
  Rigs walkerRigs(from / "walker_rigs.txt", from / "poses.txt");
  Units walkers(from / "walkers.txt", art, walkerRigs);
  std::map<std::string, Rigs> shipRigs;
  for (const char* name : {"ship_rigs", "sky_rigs", "storm_rigs"})
    shipRigs.try_emplace(name, from / (std::string(name) + ".txt"), from / "ship_poses.txt");
  Captions captions(words[3]);
  UiSheets ui(from / "ui", art, captions);
  Scenery scenery(from / "scenery.txt", art);
  Skins skins(from / "skins.txt", units, rigs, art);
  Jobs jobs;
  skins.write(out, jobs);
  scenery.write(out, jobs);
  writeSounds(from / "sounds.txt", out, jobs);
  jobs.add([&] { writeGlyphs(out, art, captions); });
  jobs.add([&] {
    writeTexts(from / "texts", out, units);
    writeBattlefield(from / "map.txt", out / "tile_stage01.txt");
    std::filesystem::copy(from / "plain", out,
                          std::filesystem::copy_options::recursive |
                              std::filesystem::copy_options::overwrite_existing);
  });
  ui.write(out, jobs);
  units.writeSheets(out, jobs);
  walkers.writeSheets(out, jobs);
  jobs.add([&] { walkers.writeWalkerPortraits(out, "ui_mechanic01"); });
  writeText(out / "state_player.txt", units.heroTable());
  writeText(out / "state_enemy.txt", units.enemyTable());
  writeText(out / "state_mechanic.txt", walkers.walkerTable());
  writeShips(from / "ships.txt", out, shipRigs, art, jobs);
  jobs.run();
} catch (const std::exception& error) {
  std::fprintf(stderr, "make_assets: %s\n", error.what());
  return 1;
}

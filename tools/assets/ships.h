#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "art.h"
#include "jobs.h"
#include "rig.h"

// Bases and battle ships: a line each of `ship SHEET cells FILE rig ...`; `texture` writes no
// frames. `portraits NAME SHEET...` writes a sheet with these ships at rest, an animation each
// from 1 on.
void writeShips(const std::filesystem::path& from, const std::filesystem::path& out,
                const std::map<std::string, Rigs>& rigs, const Art& art, Jobs& jobs);

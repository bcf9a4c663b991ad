#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

CXPlayer* CXBox::SetBoxRegen() { return nullptr; }

CXPlayer* CXBox::SetShootRegen(CXObj* /*unit*/) { return nullptr; }

CXPlayer* CXBox::SetEnemyRegen(int /*id*/) { return nullptr; }

const BoxRules kEnemyCall;
const BoxRules kRegenBox;
const BoxRules kCrateRegen;

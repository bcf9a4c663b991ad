#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

const BoxRules kNormalBox;
const BoxRules kWeaponCrate;
const BoxRules kBreakableCrate;
const BoxRules kDropperBox;
const BoxRules kFireHydrant;
const BoxRules kKind46Box;
const BoxRules kThrowCrate;

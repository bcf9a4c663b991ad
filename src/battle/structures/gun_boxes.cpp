#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

const BoxRules kLaserGun;
const BoxRules kPinBox;
const BoxRules kDefenseTower;
const BoxRules kDefenseShield;

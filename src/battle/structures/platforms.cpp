#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

const BoxRules kCrumbleBox;
const BoxRules kIceBridge;
const BoxRules kConveyor;
const BoxRules kConveyorSand;
const BoxRules kIceBridgePart;
const BoxRules kFloorBox;
const BoxRules kAirRail;
const BoxRules kIceRock;
const BoxRules kBossLift;
const BoxRules kEnemyJump;
const BoxRules kIcicle;
const BoxRules kDeadLine;
const BoxRules kCartBox;

#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

const BoxRules kSceneSwitch;
const BoxRules kEnemyDoor;
const BoxRules kSwitchBox;
const BoxRules kSwitchDoor;
const BoxRules kGachaBox;
const BoxRules kSignBox;
const BoxRules kWeatherBox;
const BoxRules kPlateBox;
const BoxRules kOpenBridge;

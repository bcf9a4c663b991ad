#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"

const BoxRules kVehicleBox;

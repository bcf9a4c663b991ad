#include "data/game_player.h"

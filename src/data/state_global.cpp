#include "data/state_global.h"

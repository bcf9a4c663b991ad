#include "data/state_loader.h"

#include "data/map_loader.h"

#include "data/play_type.h"

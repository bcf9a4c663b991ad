#include "data/tokens.h"

#include "battle/units/player.h"

#include "battle/cool_time.h"

CXPlayer::CXPlayer() = default;

CXPlayer::~CXPlayer() = default;

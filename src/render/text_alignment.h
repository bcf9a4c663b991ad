#pragma once

// Where a text lies from its position: left-aligned texts begin there.
enum class TextHAlignment { left, center, right };
enum class TextVAlignment { top, center, bottom };

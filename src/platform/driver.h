#pragma once

#include <iosfwd>

namespace platform {

class Runtime;
struct App;

// Plays a hidden game by commands, one a line, and answers each with one line:
//   step N | press X Y | move X Y | release X Y | tap X Y | back | type TEXT | enter
//   picture FILE | seed N | seconds N | quit
// Places are design units from the top left. Every press is a finger of its own; move and release
// take the finger that is nearest. Ends with "quit", the last line or the game.
void drive(Runtime& runtime, App& app, std::istream& commands, std::ostream& answers);

}  // namespace platform

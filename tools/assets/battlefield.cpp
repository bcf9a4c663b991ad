#include "battlefield.h"

#include <sstream>

#include "words.h"

void writeBattlefield(const std::filesystem::path& description, const std::filesystem::path& file) {
  int rows = 0, columns = 0;
  std::vector<Line> markers;
  for (const Line& line : readLines(description)) {
    if (line.word(0) == "size")
      rows = line.whole(1), columns = line.whole(2);
    else
      markers.push_back(line);
  }
  std::ostringstream out;
  out << "tiles: " << markers.size() + 1 << "\n0 0 0 0 0 0 0 0 0 0 0 0 0\n";
  std::vector<int> cells(rows * columns);
  for (size_t i = 0; i < markers.size(); ++i) {
    const Line& marker = markers[i];
    out << i + 1 << " 0 0 0 0 " << marker.after("create", 0.0) << " 0 0 0 0 0 0 0\n";
    cells.at(marker.after("row", 0.0) * columns + marker.after("column", 0.0)) = int(i) + 1;
  }
  // The middle layer holds the markers; the ground itself is built into the game.
  for (int layer = 0; layer < 3; ++layer) {
    out << "layer: " << layer << " " << rows << " " << columns << "\n";
    for (int i = 0; i < rows * columns; ++i)
      out << (layer == 1 ? cells[i] : 0) << ((i + 1) % columns ? " " : "\n");
  }
  writeText(file, out.str());
}

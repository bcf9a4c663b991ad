#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "sheet.h"
#include "words.h"

// A cell of the unit texture and the joint its drawing turns about.
struct Cell {
  int x = 0, y = 0, width = 0, height = 0;
  double jointX = 0, jointY = 0;
  std::string word, usual;  // how descriptions name its drawing, and the drawing if they don't
};

enum Turn { moveX, moveY, turnAll, lean, head, armF, armB, legF, legB, weapon, back, hand, turns };
using Pose = std::array<double, turns>;

// The pose that lies `share` of the way from one to the other.
Pose between(const Pose& from, const Pose& to, double share);

struct Limb {
  std::string cell;
  int parent = -1;  // index of the limb it hangs on; -1: the hip
  double x = 0, y = 0;
  Turn turn = lean;
  bool extra = false;  // only drawn by movements that ask for it
};

struct Skeleton {
  double hipHeight = 0;
  std::vector<Limb> limbs;
};

// A run of frames between named poses.
struct Movement {
  int frames = 1, delay = 300;
  bool loop = false;
  std::vector<std::string> poses;
  std::vector<std::string> extras;  // limbs that are shown beside the usual ones
  std::vector<int> hits;            // frames whose blow reaches as far as `reach`
  double from = 0, reach = 0;
};

// A cell of the texture by itself: shots, bursts and what breaks off.
struct Piece {
  std::string cell;
  int frames = 1;
  double growth = 0.25;  // of each further frame, as a share of the first
  double size = 1, turn = 0, up = 0;
  double row = 0;        // repeated side by side as far as there, and strikes all the way
  bool opening = false;  // the row lengthens from frame to frame
};

// Paper dolls: figures put together from the cells of one texture, and how they move.
class Rigs {
 public:
  Rigs(const std::filesystem::path& rigs, const std::filesystem::path& poses);

  double scale() const { return scale_; }
  const std::map<std::string, Cell>& cells() const { return cells_; }
  const Pose& pose(const std::string& name) const;

  int textureWidth() const { return textureWidth_; }
  int textureHeight() const { return textureHeight_; }
  // From where the game cuts the face of a unit, such as "hero52", for a cockpit. Its cells lie
  // below. Empty: from the cell `head`.
  Box cockpit(const std::string& unit) const;
  Frame frame(const std::string& rig, const Pose& pose, const std::vector<std::string>& extras = {},
              double size = 1) const;
  // Makes the frame strike what stands between two distances in front of the figure, and shows it.
  void strike(Frame& frame, double from, double reach, double size = 1) const;
  Animation animation(const std::string& rig, const Movement& movement, double size = 1) const;
  Animation pieceAnimation(const Piece& piece, double size = 1) const;
  const Movement& movement(int number) const { return movements_.at(number); }
  // All animations that the pose file lists, `count` in number; the others stay empty.
  Sheet sheet(const std::string& rig, int count, double size = 1) const;
  // Puts in what the pose file lists for this unit alone, such as "hero49".
  void addOwnPieces(const std::string& unit, Sheet& sheet, double size = 1) const;

 private:
  void readRigs(const std::filesystem::path& file);
  void readPoses(const std::filesystem::path& file);
  void readCockpit(const Line& line);
  void readLimb(const Line& line, Skeleton& skeleton) const;
  Module piece(const Cell& cell, double x, double y, double degrees, double size) const;

  double scale_ = 1;
  int textureWidth_ = 256, textureHeight_ = 256;
  std::string sweepCell_;
  double sweepFrom_ = 0, sweepHeight_ = 0, strikeHeight_ = 0;
  std::map<std::string, Cell> cells_;
  std::map<std::string, Box> cockpits_;
  std::map<std::string, Skeleton> skeletons_;
  std::map<std::string, Pose> poses_;
  std::map<int, Movement> movements_;
  std::map<int, Piece> pieces_;
  std::map<std::string, std::map<int, Piece>> ownPieces_;
};

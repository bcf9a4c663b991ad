#include "rig.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::array<const char*, turns> turnNames = {
    "x", "y", "turn", "lean", "head", "armF", "armB", "legF", "legB", "weapon", "back", "hand"};

Turn turnNamed(const Line& line, const std::string& name) {
  auto found = std::find(turnNames.begin(), turnNames.end(), name);
  if (found == turnNames.end()) line.fail("no limb turns by " + name);
  return static_cast<Turn>(found - turnNames.begin());
}

struct Joint {
  double x, y, degrees;
};

// The point (x, y) of a limb that stands at `joint`.
Joint reach(const Joint& joint, double x, double y, double degrees) {
  double a = joint.degrees * M_PI / 180;
  return {joint.x + x * std::cos(a) - y * std::sin(a), joint.y + x * std::sin(a) + y * std::cos(a),
          degrees};
}

// Degrees clockwise. Arms and legs hang down, so forward is anticlockwise for them. A weapon keeps
// its own angle, whatever the hand does; a head follows half of the body's lean.
double degreesOf(const Limb& limb, const Pose& pose, const Joint& parent) {
  double angle = pose[limb.turn];
  switch (limb.turn) {
    case weapon: return pose[turnAll] + angle;
    case head: return (parent.degrees + pose[turnAll]) / 2 + angle;
    case lean: return parent.degrees + angle;
    default: return parent.degrees - angle;
  }
}

// The words between `key` and the next word that begins another setting.
std::vector<std::string> listAfter(const Line& line, const std::string& key) {
  static const std::vector<std::string> keys = {"frames", "delay", "loop", "keys",
                                                "with",   "hits",  "from", "reach"};
  auto from = std::find(line.words.begin(), line.words.end(), key);
  if (from == line.words.end()) return {};
  return {from + 1, std::find_first_of(from + 1, line.words.end(), keys.begin(), keys.end())};
}

Movement readMovement(const Line& line) {
  Movement movement;
  movement.frames = static_cast<int>(line.after("frames", 1.0));
  movement.delay = static_cast<int>(line.after("delay", 300.0));
  movement.loop = std::count(line.words.begin(), line.words.end(), "loop") != 0;
  movement.poses = listAfter(line, "keys");
  movement.extras = listAfter(line, "with");
  for (const std::string& frame : listAfter(line, "hits"))
    movement.hits.push_back(static_cast<int>(toNumber(frame)));
  movement.from = line.after("from", 8.0);
  movement.reach = line.after("reach", 0.0);
  if (movement.poses.empty()) line.fail("an animation needs keys");
  return movement;
}

Piece readPiece(const Line& line, size_t cell) {
  const Piece usual;
  return {line.word(cell),
          line.whole(cell + 1),
          line.after("growth", usual.growth),
          line.after("size", usual.size),
          line.after("turn", usual.turn),
          line.after("up", usual.up),
          line.after("row", usual.row),
          std::count(line.words.begin(), line.words.end(), "opening") != 0};
}

// Repeats the frame's only module side by side, as far as `reach`.
void spread(Frame& frame, double reach) {
  const Module first = frame.modules.front();
  const int width = frame.hit.right - frame.hit.left;
  frame.modules.clear();
  for (int x = width / 2; x < reach; x += width) {
    frame.modules.push_back(first);
    frame.modules.back().x += x;
  }
  frame.hit.left = 0;
  frame.hit.right = static_cast<int>(std::ceil(reach));
}

}  // namespace

Pose between(const Pose& from, const Pose& to, double share) {
  Pose pose;
  for (int i = 0; i < turns; ++i) pose[i] = from[i] + (to[i] - from[i]) * share;
  return pose;
}

Rigs::Rigs(const std::filesystem::path& rigs, const std::filesystem::path& poses) {
  readRigs(rigs);
  readPoses(poses);
}

void Rigs::readRigs(const std::filesystem::path& file) {
  Skeleton* skeleton = nullptr;
  for (const Line& line : readLines(file)) {
    const std::string& kind = line.word(0);
    if (kind == "scale") {
      scale_ = line.value(1);
    } else if (kind == "texture") {
      textureWidth_ = textureHeight_ = line.whole(1);
      if (line.has(2)) textureHeight_ = line.whole(2);
    } else if (kind == "cell") {
      cells_[line.word(1)] = {line.whole(2), line.whole(3), line.whole(4), line.whole(5),
                              line.value(6), line.value(7), line.word(8),  line.word(9)};
    } else if (kind == "cockpit") {
      readCockpit(line);
    } else if (kind == "rig") {
      skeleton = &skeletons_[line.word(1)];
      skeleton->hipHeight = line.value(2);
    } else if (kind == "limb" && skeleton) {
      readLimb(line, *skeleton);
    } else if (kind == "sweep") {
      sweepCell_ = line.word(1);
      sweepFrom_ = line.value(2);
      sweepHeight_ = line.value(3);
      strikeHeight_ = line.value(4);
    } else if (kind == "anim") {
      movements_[line.whole(1)] = readMovement(line);
    } else {
      line.fail("what is " + kind + "?");
    }
  }
}

void Rigs::readCockpit(const Line& line) {
  const int x = line.whole(3), y = line.whole(4);
  for (const int unit : numbers(line.word(2)))
    cockpits_[line.word(1) + std::to_string(unit)] = {x, y, x + line.whole(5), y + line.whole(6)};
}

void Rigs::readLimb(const Line& line, Skeleton& skeleton) const {
  if (!cells_.count(line.word(1))) line.fail("no such cell");
  static const std::vector<std::string> parents = {"hip", "body", "armF", "armB", "head"};
  auto parent = std::find(parents.begin(), parents.end(), line.word(2));
  if (parent == parents.end()) line.fail("nothing hangs on " + line.word(2));
  skeleton.limbs.push_back({line.word(1), static_cast<int>(parent - parents.begin()) - 1,
                            line.value(3), line.value(4), turnNamed(line, line.word(5)),
                            line.has(6)});
}

void Rigs::readPoses(const std::filesystem::path& file) {
  for (const Line& line : readLines(file)) {
    const std::string& kind = line.word(0);
    if (kind == "pose") {
      Pose& pose = poses_[line.word(1)];
      pose = {};
      size_t i = 2;
      if (line.after("as", "") != "") {
        pose = this->pose(line.word(3));
        i = 4;
      }
      for (; i < line.words.size(); i += 2) pose[turnNamed(line, line.word(i))] = line.value(i + 1);
    } else if (kind == "anim") {
      movements_.try_emplace(line.whole(1), readMovement(line));  // the rig's own one stays
    } else if (kind == "piece") {
      pieces_[line.whole(1)] = readPiece(line, 2);
    } else if (kind == "own") {
      ownPieces_[line.word(1)][line.whole(2)] = readPiece(line, 3);
    } else {
      line.fail("what is " + kind + "?");
    }
  }
}

Box Rigs::cockpit(const std::string& unit) const {
  const auto found = cockpits_.find(unit);
  return found != cockpits_.end() ? found->second : Box{};
}

const Pose& Rigs::pose(const std::string& name) const {
  auto found = poses_.find(name);
  if (found == poses_.end()) throw std::runtime_error("no pose is named " + name);
  return found->second;
}

Module Rigs::piece(const Cell& cell, double x, double y, double degrees, double size) const {
  // The game turns a piece about its own centre, so place the centre.
  Joint centre = reach({x, y, degrees}, cell.width / 2.0 - cell.jointX,
                       cell.height / 2.0 - cell.jointY, degrees);
  Module module;
  module.source = {cell.x, cell.y, cell.x + cell.width, cell.y + cell.height};
  module.x = static_cast<int>(std::lround(centre.x * size - cell.width * size / 2));
  module.y = static_cast<int>(std::lround(centre.y * size - cell.height * size / 2));
  module.rotate = static_cast<int>(std::lround(degrees));
  module.growX = module.growY = static_cast<int>(std::lround((size - 1) * 100));
  return module;
}

Frame Rigs::frame(const std::string& rig, const Pose& pose, const std::vector<std::string>& extras,
                  double size) const {
  auto found = skeletons_.find(rig);
  if (found == skeletons_.end()) throw std::runtime_error("no rig is named " + rig);
  const Skeleton& skeleton = found->second;
  Joint hip{pose[moveX], pose[moveY] - skeleton.hipHeight, pose[turnAll]};
  Joint body{hip.x, hip.y, hip.degrees + pose[lean]};
  std::array<Joint, 5> parents = {hip, body, {}, {}, {}};
  for (const Limb& limb : skeleton.limbs) {
    int slot = limb.turn == armF ? 2 : limb.turn == armB ? 3 : limb.turn == head ? 4 : -1;
    if (slot < 0) continue;
    parents[slot] = reach(parents[limb.parent + 1], limb.x, limb.y, 0);
    parents[slot].degrees = degreesOf(limb, pose, parents[limb.parent + 1]);
  }
  Frame frame;
  for (const Limb& limb : skeleton.limbs) {
    if (limb.extra && !std::count(extras.begin(), extras.end(), limb.cell)) continue;
    const Joint& parent = parents[limb.parent + 1];
    Joint joint = reach(parent, limb.x, limb.y, degreesOf(limb, pose, parent));
    frame.modules.push_back(
        piece(cells_.at(limb.cell), joint.x, joint.y, joint.degrees, scale_ * size));
  }
  return frame;
}

void Rigs::strike(Frame& frame, double from, double reach, double size) const {
  const Cell& cell = cells_.at(sweepCell_);
  int end = static_cast<int>(std::ceil(reach));
  frame.hit = {static_cast<int>(from), -static_cast<int>(strikeHeight_ * size), end, 0};
  Module arc;
  arc.source = {cell.x, cell.y, cell.x + cell.width, cell.y + cell.height};
  double begin = sweepFrom_ * size;
  arc.x = static_cast<int>(begin);
  arc.y = static_cast<int>((-sweepHeight_ - cell.height * scale_ * 0.75) * size);
  arc.growX = static_cast<int>(std::lround(((reach - begin) / cell.width - 1) * 100));
  arc.growY = static_cast<int>(std::lround((scale_ * 1.5 * size - 1) * 100));
  frame.modules.push_back(arc);
}

Animation Rigs::animation(const std::string& rig, const Movement& movement, double size) const {
  Animation animation;
  animation.delay = movement.delay;
  int keys = static_cast<int>(movement.poses.size());
  for (int i = 0; i < movement.frames; ++i) {
    double at = movement.loop ? double(i) * keys / movement.frames
                              : double(i) * (keys - 1) / std::max(1, movement.frames - 1);
    int key = static_cast<int>(at);
    Pose now =
        between(pose(movement.poses[key % keys]), pose(movement.poses[(key + 1) % keys]), at - key);
    animation.frames.push_back(frame(rig, now, movement.extras, size));
    if (std::count(movement.hits.begin(), movement.hits.end(), i))
      strike(animation.frames.back(), movement.from, movement.reach, size);
  }
  return animation;
}

Sheet Rigs::sheet(const std::string& rig, int count, double size) const {
  Sheet sheet{textureWidth_, textureHeight_, std::vector<Animation>(count)};
  for (const auto& [number, movement] : movements_)
    sheet.animations.at(number) = animation(rig, movement, size);
  for (const auto& [number, shown] : pieces_)
    sheet.animations.at(number) = pieceAnimation(shown, size);
  return sheet;
}

void Rigs::addOwnPieces(const std::string& unit, Sheet& sheet, double size) const {
  const auto own = ownPieces_.find(unit);
  if (own == ownPieces_.end()) return;
  for (const auto& [number, shown] : own->second)
    sheet.animations.at(number) = pieceAnimation(shown, size);
}

Animation Rigs::pieceAnimation(const Piece& shown, double size) const {
  Cell cell = cells_.at(shown.cell);
  cell.jointX = cell.width / 2.0, cell.jointY = cell.height / 2.0;
  const double turn = shown.turn * M_PI / 180;
  const double width =
                   std::abs(cell.width * std::cos(turn)) + std::abs(cell.height * std::sin(turn)),
               height =
                   std::abs(cell.width * std::sin(turn)) + std::abs(cell.height * std::cos(turn));
  Animation animation;
  animation.delay = 200;
  for (int i = 0; i < shown.frames; ++i) {
    const double grown = scale_ * size * shown.size * (1 + shown.growth * i);
    const int w = static_cast<int>(width * grown / 2), h = static_cast<int>(height * grown / 2),
              up = static_cast<int>(shown.up * size);
    Frame frame;
    frame.modules.push_back(piece(cell, 0, 0, shown.turn, grown));
    frame.modules.back().y -= up;
    frame.hit = {-w, -h - up, w, h - up};
    if (shown.row != 0)
      spread(frame, shown.opening ? shown.row * (i + 1) / shown.frames : shown.row);
    animation.frames.push_back(std::move(frame));
  }
  return animation;
}

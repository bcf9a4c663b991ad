#pragma once

#include <memory>

class CXObj;

// Type ids of what everybody makes: effects that their maker dresses, and each side's shots.
inline constexpr int kPlainEffect = 602, kPlayerShot = 425, kEnemyShot = 426;

// The one place where battle objects are made. An id outside its tables makes nothing: every
// caller tests the answer.
class CXCreateObj {
 public:
  // Creates and queues the object of a type id. The caller dresses it (position, sheet, name,
  // links) in the same frame; its own set-up runs at its first update.
  static CXObj* Set(int id);
  static CXObj* SetGroup(int id, int group);  // the same, in another type list
  // Queues an object, new or taken back from a manager.
  static void AddList(std::unique_ptr<CXObj> obj, int id);
  static void SetTutorial();
  static void Reset();

  // The same as Set, already of the class that the id stands for; null when it is another one.
  static class CXPlayer* SetPlayer(int id);
  static class CXBox* SetBox(int id);
  static class CXShoot* SetShoot(int id);
  static class CXFx* SetFx(int id = kPlainEffect);

  static int m_bAddList;
  static int m_iTypeTutorial;  // the world of the object being made

 private:
  static std::unique_ptr<CXObj> Create(int id, int& type);
  static std::unique_ptr<CXObj> SetEx(int id);
};

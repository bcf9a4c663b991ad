#pragma once

#include <memory>
#include <string>

#include "platform/entrybox.h"
#include "platform/node.h"

// A layer in which the player types one text. Its screen adds it to the root layer and shows it;
// the return key hides it, and the screen then finds the accepted text in `m_strText`.
class XEditLayer : public platform::Node, public platform::EntryBoxEvents {
 public:
  std::string m_strText;
};

// The player's nickname.
class CEditBox : public XEditLayer {
 public:
  static std::unique_ptr<CEditBox> create();
  void Initialize(float x, float y);  // (0, 0): the usual place
  void SetSize(float width, float height);

  int m_iEditing = 0;  // the player has begun to type
};

// The code of a save to restore.
class CEditBoxLoad : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxLoad> create();
  void Initialize();
};

// A friend to look for.
class CEditBoxSearching : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxSearching> create();
  void Initialize();
};

// The identifier of a friend to add.
class CEditBoxAddFriend : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxAddFriend> create();
  void Initialize();
};

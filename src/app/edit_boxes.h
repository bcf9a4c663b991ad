#pragma once

#include <memory>
#include <string>

#include "platform/entrybox.h"
#include "platform/node.h"

// Of what stands in an empty box, which is dark
constexpr platform::Colour kHintInBox{150, 150, 165, 255};

// A layer in which the player types one text. Its screen adds it to the root layer and shows it;
// the return key hides it, and the screen then finds the accepted text in `m_strText`.
class XEditLayer : public platform::Node, public platform::EntryBoxEvents {
 public:
  // The box itself, once the layer is initialised.
  platform::EntryBox* GetBox() const { return m_pBox; }

  void draw() override;

  // Ends the entry as the return key does, and answers the accepted text.
  const std::string& Finish();

  std::string m_strText;  // the last accepted text

 protected:
  struct Style {
    const char* name;  // in the log
    PVRTVec2 size;
    PVRTVec2 pos;  // lower left corner in design units
    int maxLength;
    int tag;
    bool isLogged = false;  // what is typed is no secret
  };
  void CreateBox(const Style& style);
  // Checks a text that isn't empty, and keeps it or tells the player why not.
  virtual void OnText(const std::string& text) = 0;

  void entryBegan(platform::EntryBox& box) override;
  void entryEnded(platform::EntryBox& box) override;
  void entryChanged(platform::EntryBox& box, const std::string& text) override;
  void entryReturned(platform::EntryBox& box) override;

 private:
  const char* m_strName = "";
  bool m_bLogged = false;
  platform::EntryBox* m_pBox = nullptr;
};

// The player's nickname.
class CEditBox : public XEditLayer {
 public:
  static std::unique_ptr<CEditBox> create() { return std::make_unique<CEditBox>(); }
  void Initialize(float x, float y);  // (0, 0): the usual place
  void SetSize(float width, float height) { m_vEditSize = {width, height}; }

  int m_iEditing = 0;  // the player has begun to type

 private:
  void OnText(const std::string& text) override;
  void entryBegan(platform::EntryBox& box) override;

  PVRTVec2 m_vEditSize{0, 0};
};

// The code of a save to restore.
class CEditBoxLoad : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxLoad> create() { return std::make_unique<CEditBoxLoad>(); }
  void Initialize();

 private:
  void OnText(const std::string& text) override;
};

// A friend to look for.
class CEditBoxSearching : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxSearching> create() {
    return std::make_unique<CEditBoxSearching>();
  }
  void Initialize();

 private:
  void OnText(const std::string& text) override;
};

// The identifier of a friend to add.
class CEditBoxAddFriend : public XEditLayer {
 public:
  static std::unique_ptr<CEditBoxAddFriend> create() {
    return std::make_unique<CEditBoxAddFriend>();
  }
  void Initialize();

 private:
  void OnText(const std::string& text) override;
};

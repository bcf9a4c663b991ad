#pragma once

namespace platform {

// What is drawn while one of these lives doesn't reach the picture, since something else will cover
// it in the same frame.
class Unseen {
 public:
  explicit Unseen(bool covered);
  ~Unseen();
  Unseen(const Unseen&) = delete;
  Unseen& operator=(const Unseen&) = delete;

 private:
  bool m_before;
};

}  // namespace platform

#pragma once

// A downloaded player in a list of friends, opponents or rankings.
class CXGameUIGameServer {
 public:
  virtual ~CXGameUIGameServer() = default;
};

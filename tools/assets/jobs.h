#pragma once

#include <functional>
#include <vector>

// Work that may be done in any order, spread over all processors.
class Jobs {
 public:
  void add(std::function<void()> job) { jobs_.push_back(std::move(job)); }
  void run();  // returns when all are done; throws the first failure

 private:
  std::vector<std::function<void()>> jobs_;
};

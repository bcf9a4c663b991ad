#include "jobs.h"

#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

void Jobs::run() {
  std::atomic<size_t> next{0};
  std::mutex lock;
  std::exception_ptr failure;
  auto work = [&] {
    for (size_t i = next++; i < jobs_.size(); i = next++) {
      try {
        jobs_[i]();
      } catch (...) {
        std::lock_guard<std::mutex> hold(lock);
        if (!failure) failure = std::current_exception();
        next = jobs_.size();
      }
    }
  };
  std::vector<std::thread> helpers;
  for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) helpers.emplace_back(work);
  work();
  for (std::thread& helper : helpers) helper.join();
  jobs_.clear();
  if (failure) std::rethrow_exception(failure);
}

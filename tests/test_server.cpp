// A server for driven games and for looking at it: test_server FOLDER [PORT]
// It prints the line for settings.txt and serves until its input ends.

#include <cstdio>
#include <cstdlib>

#include "support/http_server.h"

int main(int count, char** arguments) {
  if (count < 2) {
    std::fprintf(stderr, "usage: %s FOLDER [PORT]\n", arguments[0]);
    return 2;
  }
  const HttpServer server(arguments[1], count > 2 ? std::atoi(arguments[2]) : 0);
  std::printf("server = %s\n", server.url.c_str());
  std::fflush(stdout);
  while (std::getchar() != EOF) {
  }
  return 0;
}

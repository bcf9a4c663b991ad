#pragma once

#include <string>
#include <vector>

namespace platform {

// A window with one button over everything; the game goes on below it.
void messageBox(const std::string& text, const std::string& title);
// A short message that leaves by itself.
void toast(const std::string& text);
void copyText(const std::string& text);
// Only web, mail and store addresses open; downloaded texts may name one.
void openLink(const std::string& url);
void vibrate(float seconds);

// Names of the languages that the game writes, and some more that have a flag.
enum class Language {
  english,
  chinese,
  french,
  italian,
  german,
  spanish,
  dutch,
  russian,
  korean,
  japanese,
  hungarian,
  portuguese,
  arabic,
};
Language language();
void setLanguage(Language language);  // for tests

// What was shown and opened so far, for tests.
const std::vector<std::string>& shownMessages();
const std::vector<std::string>& openedLinks();

}  // namespace platform

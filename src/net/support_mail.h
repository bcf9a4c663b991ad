#pragma once

#include <string>

// Opens a letter to the support in the player's mail program. False without an address in the
// settings.
bool OpenSupportMail(const std::string& subject, const std::string& body);

// The same with what the support has to know of the player: his stage, the version and his code.
bool MailPlayerCode();

// The player's code in a letter to a friend, whom he chooses there.
void MailCodeToFriend();

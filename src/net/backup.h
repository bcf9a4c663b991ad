#pragma once

struct XReply;
class CCNetwork;

// Whether a stage was cleared. Before that no automatic copy is sent: a new installation would
// replace the player's last one.
bool HasProgress();

// Asks for the backup of the typed code. The reply counts until another one is asked for, or until
// the player thinks better of it.
void AskForRestore();
void GiveUpRestore();

// What follows the requests of backups; each may have failed.
void RememberCopy(CCNetwork& network, const XReply& reply);
void ShowBackupCode(CCNetwork& network, const XReply& reply);
void EndRestore(CCNetwork& network, const XReply& reply);

// What came of them while no view could tell it
void TellLateNotices();

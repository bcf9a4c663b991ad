#include <algorithm>

#include "data/file_io.h"
#include "data/game_params.h"
#include "net/cloud_save.h"
#include "net/database.h"
#include "net/requests.h"
#include "ui/battle/scene.h"

namespace {

constexpr int kSecretNumber = 1;  // its column

void Upload(const XDatabaseValues& values) {
  for (const XDatabaseValue& value : values)
    SendDatabase(value.iID, value.iColumn, value.nValue, false);
}

void UploadSecretNumber(int version) {
  SendDatabase(GetDatabaseUpdate(version), kSecretNumber, 0, false,
               GetSave<CXFileIODeviceID>()->m_szSecretNum);
}

}  // namespace

void CXGameUIScene::OnSetGameServerUpload02() { Upload(GetDatabaseRecord(2)); }
void CXGameUIScene::OnSetGameServerUpload03() { Upload(GetDatabaseRecord(3)); }
void CXGameUIScene::OnSetGameServerUploadSecretNum02() { UploadSecretNumber(2); }
void CXGameUIScene::OnSetGameServerUploadSecretNum03() { UploadSecretNumber(3); }
void CXGameUIScene::OnSetGameBattleUpload02() { Upload(GetDatabaseDeck(2, m_iHeroTab)); }
void CXGameUIScene::OnSetGameBattleUpload03() { Upload(GetDatabaseDeck(3, m_iHeroTab)); }
void CXGameUIScene::OnSetGameServerUploadShowdown() { Upload(GetDatabaseShowdown(m_iHeroTab)); }

// The best run of the zombies
void CXGameUIScene::OnSetGameServerUploadZombies() {
  constexpr int kUpdate04 = 106, kZombies = 18;
  int& best = GetSave<CXFileIOOptionsExt>()->m_iBestDamagedZombies;
  if (Params().m_iDamagedZombies >= best) {
    best = Params().m_iDamagedZombies;
    StoreSave<CXFileIOOptionsExt>();
  }
  SendDatabase(kUpdate04, kZombies, best, true);
}

void CXGameUIScene::OnSetUserInfo() {
  constexpr int kShowdownStages = 19;
  SendDatabase(kDBDownloadUserInfo);
  if (GetClearedStages() >= kShowdownStages) SendDatabase(kDBDownloadUserInfo04);
}

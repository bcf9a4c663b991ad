#include "battle/objects/create_obj.h"

#include "app/systems.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/overlays.h"

int CXCreateObj::m_bAddList = 1;
int CXCreateObj::m_iTypeTutorial = 0;

CXObj* CXCreateObj::Set(int id) {
  SetTutorial();
  int type = id;
  std::unique_ptr<CXObj> obj = Create(id, type);
  CXObj* result = obj.get();
  AddList(std::move(obj), type);
  Reset();
  return result;
}

CXObj* CXCreateObj::SetGroup(int id, int group) {
  CXObj* obj = Set(id);
  if (obj) obj->m_iGroup = group;
  return obj;
}

CXPlayer* CXCreateObj::SetPlayer(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsPlayer() : nullptr;
}

CXBox* CXCreateObj::SetBox(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsBox() : nullptr;
}

CXShoot* CXCreateObj::SetShoot(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsShoot() : nullptr;
}

CXFx* CXCreateObj::SetFx(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsFx() : nullptr;
}

void CXCreateObj::AddList(std::unique_ptr<CXObj> obj, int id) {
  CXGames* games = GetGames();
  if (!m_bAddList || !obj || !games) return;
  const bool tutorial = m_iTypeTutorial != 0 && games->m_pXObjManagerTutorial;
  obj->m_iTypeTutorial = tutorial;
  obj->m_pXCamera = tutorial ? games->m_pXCameraTutorial.get() : games->m_pXCamera.get();
  obj->m_pXObjManager =
      tutorial ? games->m_pXObjManagerTutorial.get() : games->m_pXObjManager.get();
  obj->m_iType = id;
  if (obj->m_pXObjManager) obj->m_pXObjManager->AddQueue(std::move(obj));
}

// New objects go to the second world while a tutorial or a scripted scene runs there.
void CXCreateObj::SetTutorial() {
  const CXGameUIManager* ui = GetGameUIManager();
  m_iTypeTutorial =
      ui && ((ui->m_pXGameUIBattleTutorial && ui->m_pXGameUIBattleTutorial->IsEnable()) ||
             (ui->m_pXGameUIBattleScene && ui->m_pXGameUIBattleScene->IsEnable()));
}

void CXCreateObj::Reset() {
  m_bAddList = 1;
  m_iTypeTutorial = 0;
}

std::unique_ptr<CXObj> CXCreateObj::Create(int /*id*/, int& /*type*/) { return nullptr; }

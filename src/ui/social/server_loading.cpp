#include "app/mouse.h"
#include "data/game_params.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/social/window_parts.h"

namespace {

// By language code
constexpr const char* kPleaseWait[LANGUAGE_COUNT] = {
    "Please wait for loading to complete. \nIt will be completed in a moment.",
    "로딩이 완료될 때 까지 기다려 주세요. \n잠시 후 완료 됩니다.",
    "Пожалуйста, дождитесь завершения загрузки. \nЭто будет завершено в данный момент.",
    "Por favor, aguarde o carregamento para completar. \nSerá concluído em um momento.",
    "Xin vui lòng chờ tải để hoàn thành. \nNó sẽ được hoàn thành trong giây lát.",
    "โปรดรอให้การโหลดเสร็จสมบูรณ์ \nมันจะแล้วเสร็จในอีกสักครู่",
    "Por favor, espere a que se complete la carga. \nSe completará en un momento.",
    "Bitte warten Sie, bis der Ladevorgang abgeschlossen ist. \nEs wird in Kürze fertiggestellt.",
    "Veuillez attendre que le chargement soit terminé. \nCe sera terminé dans un instant.",
};

}  // namespace

// Lies over a backup window while its request runs. The window goes on asking for its own cross.
void CXGameUIScene::OnDrawGameServerLoading() {
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pButtons[kWindowClose], kWindowCross);
  // From its left end on, so that it stands still while the dots run
  CXRender2D::DrawString(ID_FONT_BOLD, GetLoadingText(m_iCurTick), {455, 350}, 60, {1, 1, 1},
                         TextHAlignment::left, TextVAlignment::center);
  DrawCentred(kPleaseWait[Params().GetLanguageCode()], {568, 240}, 50);
}

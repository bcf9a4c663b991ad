#include "data/messages.h"

#include "data/game_params.h"

const char* GetAlertText(XMessageTable& table, int text) {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();  // made after the saves
  return table[params != nullptr ? params->GetLanguageCode() : LANGUAGE_ENGLISH][text];
}

XMessageTable g_strAlertGems = {
    {"COMPLETED", "You Earned the Gems.", "Purchase Completed.", "Thank you."},
    {"구매 완료", "젬 구매를 완료하였습니다.", "감사합니다.", ""},
    {"COMPLETED", "You Earned the Gems.", "Purchase Completed.", "Thank you."},
    {"COMPLETED", "You Earned the Gems.", "Purchase Completed.", "Thank you."},
    {"Hoàn thành", "Bạn kiếm được đá quý.", "Hoàn thành Mua.", "Thank you."},
    {"เสร็จสิ้น", "คุณได้รับอัญมณี.", "การซื้อเสร็จสมบูรณ์.", "Thank you."},
    {"TERMINADO", "Has ganado las gemas.", "Compra completa.", "Thank you."},
    {"ABGESCHLOSSEN", "Du hast die Edelsteine verdient.", "Kauf abgeschlossen.", "Thank you."},
    {"TERMINÉ", "Vous avez gagné les gemmes.", "Achat terminé.", "Thank you."},
};

XMessageTable g_strAlertGold = {
    {"COMPLETED", "You Earned the Gold.", "Purchase Completed.", "Thank you."},
    {"구매 완료", "골드 구매를 완료하였습니다.", "감사합니다.", ""},
    {"COMPLETED", "You Earned the Gold.", "Purchase Completed.", "Thank you."},
    {"COMPLETED", "You Earned the Gold.", "Purchase Completed.", "Thank you."},
    {"Hoàn thành", "Bạn kiếm được vàng.", "Hoàn thành Mua.", "Thank you."},
    {"เสร็จสิ้น", "คุณได้รับทอง.", "การซื้อเสร็จสมบูรณ์.", "Thank you."},
    {"TERMINADO", "Usted ganó el oro.", "Compra completa.", "Thank you."},
    {"ABGESCHLOSSEN", "Du hast das Gold verdient.", "Kauf abgeschlossen.", "Thank you."},
    {"TERMINÉ", "Vous avez gagné l'or.", "Achat terminé.", "Thank you."},
};

XMessageTable g_strAlertBlackStone = {
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"보너스", "블랙 스톤을 얻었습니다.", "구매가 완료되었습니다.", "감사합니다."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
    {"BONUS", "You Earned the Black Stone.", "Purchase Completed.", "Thank you."},
};

XMessageTable g_strAlertPackage = {
    {"COMPLETED", "You Earned the Package.", "Purchase Completed.", "Thank you."},
    {"구매 완료", "구매를 완료하였습니다.", "감사합니다.", ""},
    {"COMPLETED", "You Earned the Package.", "Purchase Completed.", "Thank you."},
    {"COMPLETED", "You Earned the Package.", "Purchase Completed.", "Thank you."},
    {"Hoàn thành", "Bạn kiếm được gói.", "Hoàn thành Mua.", "Thank you."},
    {"เสร็จสิ้น", "คุณได้รับแพคเกจ.", "การซื้อเสร็จสมบูรณ์.", "Thank you."},
    {"TERMINADO", "Usted ganó el paquete.", "Compra completa.", "Thank you."},
    {"ABGESCHLOSSEN", "Du hast das Paket verdient.", "Kauf abgeschlossen.", "Thank you."},
    {"TERMINÉ", "Vous avez gagné le paquet.", "Achat terminé.", "Thank you."},
};

// Most stage limits differ in title and stage number only. What opens there is decided elsewhere
// (hub_buttons.cpp).
#define STAGE_LIMIT(STAGE, TITLE, KOREAN_TITLE)                                   \
  {                                                                               \
    {TITLE, "You must be at least", "Stage " STAGE " to enter.", ""},             \
        {KOREAN_TITLE, STAGE " 스테이지 이상 클리어시 입장 가능.", "", ""},       \
        {TITLE, "как минимум", "ступень " STAGE " войти.", ""},                   \
        {TITLE, "Você deve ser pelo menos", "Stage " STAGE " entrar.", ""},       \
        {TITLE, "Bạn phải có ít nhất", "Giai đoạn " STAGE " để vào.", ""},        \
        {TITLE, "คุณต้องมีอย่างน้อย", "ขั้นตอนที่ " STAGE " เพื่อป้อน.", ""},                 \
        {TITLE, "Debes ser al menos", "Etapa " STAGE " para ingresar.", ""},      \
        {TITLE, "Du musst mindestens sein", "Stufe " STAGE " zum Betreten.", ""}, \
        {TITLE, "Vous devez être au moins", "Étape " STAGE " pour entrer.", ""},  \
  }

XMessageTable g_strAlertPVP = STAGE_LIMIT("12", "PVP", "PVP");
XMessageTable g_strAlertWave = STAGE_LIMIT("100", "WAVE", "웨이브");
XMessageTable g_strAlertShark = STAGE_LIMIT("12", "Shark", "샤크 모드");
XMessageTable g_strAlertCombat = STAGE_LIMIT("50", "COMBAT", "컴배트");
XMessageTable g_strAlertColony = STAGE_LIMIT("30", "COLONY", "콜로니");
XMessageTable g_strAlertVS = STAGE_LIMIT("100", "VS", "VS");

#undef STAGE_LIMIT

XMessageTable g_strAlertZombies = {
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"좀비", "200 스테이지 이상 클리어시 입장 가능.", "", ""},
    {"Zombies", "как минимум", "ступень 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
    {"Zombies", "You must be at least", "Stage 200 to enter.", ""},
};

XMessageTable g_strAlertShowdown = {
    {"Showdown", "You must be at least", "Stage 70 to enter.", ""},
    {"대결", "70 스테이지 이상 클리어시 입장 가능.", "", ""},
    {"разборок", "как минимум", "ступень 70 войти.", ""},
    {"confronto", "Você deve ser pelo menos", "Stage 70 entrar.", ""},
    {"cuộc đấu", "Bạn phải có ít nhất", "Giai đoạn 70 để vào.", ""},
    {"การแจงสี่เบี้ย", "คุณต้องมีอย่างน้อย", "ขั้นตอนที่ 70 เพื่อป้อน.", ""},
    {"confrontación", "Debes ser al menos", "Etapa 70 para ingresar.", ""},
    {"Showdown", "Du musst mindestens sein", "Stufe 70 zum Betreten.", ""},
    {"épreuve de force", "Vous devez être au moins", "Étape 70 pour entrer.", ""},
};

XMessageTable g_strAlertHeroSelect = {
    {"", "You must be at least", "Stage 200 to select.", ""},
    {"", "200 스테이지 이상 클리어시", "선택 가능합니다.", ""},
    {"", "как минимум", "ступень 200 выбирать.", ""},
    {"", "Você deve ser pelo menos", "Stage 200 selecionar.", ""},
    {"", "Bạn phải có ít nhất", "Giai đoạn 200 để vào.", ""},
    {"", "คุณต้องมีอย่างน้อย", "ขั้นตอนที่ 200 เพื่อป้อน.", ""},
    {"", "Debes ser al menos", "Etapa 200 para ingresar.", ""},
    {"", "Du musst mindestens sein", "Stufe 200 zum Betreten.", ""},
    {"", "Vous devez être au moins", "Étape 200 pour entrer.", ""},
};

XMessageTable g_strAlertDevilSelect = {
    {"", "You must be at least", "Stage 300 to select.", ""},
    {"", "300 스테이지 이상 클리어시", "선택 가능합니다.", ""},
    {"", "как минимум", "ступень 300 выбирать.", ""},
    {"", "Você deve ser pelo menos", "Stage 300 selecionar.", ""},
    {"", "Bạn phải có ít nhất", "Giai đoạn 300 để vào.", ""},
    {"", "คุณต้องมีอย่างน้อย", "ขั้นตอนที่ 300 เพื่อป้อน.", ""},
    {"", "Debes ser al menos", "Etapa 300 para ingresar.", ""},
    {"", "Du musst mindestens sein", "Stufe 300 zum Betreten.", ""},
    {"", "Vous devez être au moins", "Étape 300 pour entrer.", ""},
};

XMessageTable g_strAlertDailyBonus = {
    {"DAILY BONUS", "Fight your first battle.", "The bonus comes then.", ""},
    {"일일 보너스", "첫 전투를 치르세요.", "그러면 보너스가 옵니다.", ""},
    {"DAILY BONUS", "Проведи первый бой.", "Тогда придёт бонус.", ""},
    {"DAILY BONUS", "Lute sua primeira batalha.", "Então o bônus virá.", ""},
    {"DAILY BONUS", "Hãy đánh trận đầu tiên.", "Sau đó phần thưởng sẽ đến.", ""},
    {"DAILY BONUS", "สู้ศึกแรกของคุณก่อน", "แล้วโบนัสจะมาถึง", ""},
    {"DAILY BONUS", "Lucha tu primera batalla.", "Entonces llegará el bono.", ""},
    {"DAILY BONUS", "Bestreite deinen ersten Kampf.", "Dann kommt der Bonus.", ""},
    {"DAILY BONUS", "Livre ton premier combat.", "Le bonus viendra ensuite.", ""},
};

XMessageTable g_strAlertStageBonus = {
    {"Do you want to get a bonus?"},    {"보너스 골드를 받으시겠습니까?"},
    {"Хочешь получить бонус?"},         {"Você quer receber um bônus?"},
    {"Bạn có muốn nhận thưởng không?"}, {"คุณต้องการรับโบนัสหรือไม่?"},
    {"¿Quieres recibir un bono?"},      {"Möchtest du einen Bonus?"},
    {"Veux-tu recevoir un bonus ?"},
};

XMessageTable g_strAlertReview = {
    {"REVIEW", "Do you enjoy this game?", "Please to Write a Review.", ""},
    {"리뷰", "게임이 재미있으신가요?", "리뷰를 작성해 주세요.", ""},
    {"REVIEW", "Тебе нравится эта игра?", "Напиши отзыв, пожалуйста.", ""},
    {"REVIEW", "Você gosta deste jogo?", "Por favor, escreva uma avaliação.", ""},
    {"REVIEW", "Bạn có thích trò chơi này không?", "Hãy viết đánh giá.", ""},
    {"REVIEW", "คุณสนุกกับเกมนี้หรือไม่?", "โปรดเขียนรีวิว.", ""},
    {"REVIEW", "¿Te gusta este juego?", "Por favor, escribe una reseña.", ""},
    {"REVIEW", "Gefällt dir dieses Spiel?", "Bitte schreibe eine Bewertung.", ""},
    {"REVIEW", "Aimes-tu ce jeu ?", "Écris un avis, s'il te plaît.", ""},
};

// Asked by the pause's "Home", which leaves the battle: nothing is tried again.
XMessageTable g_strAlertRetry = {
    {"HOME", "Do you want to leave this battle?", "", ""},
    {"HOME", "현재 전투를 종료하고 나가시겠습니까?", "", ""},
    {"HOME", "Хочешь покинуть этот бой?", "", ""},
    {"HOME", "Você quer sair desta batalha?", "", ""},
    {"HOME", "Bạn có muốn rời trận chiến này không?", "", ""},
    {"HOME", "คุณต้องการออกจากการต่อสู้ครั้งนี้หรือไม่", "", ""},
    {"HOME", "¿Quieres salir de esta batalla?", "", ""},
    {"HOME", "Willst du diesen Kampf verlassen?", "", ""},
    {"HOME", "Veux-tu quitter ce combat ?", "", ""},
};

XMessageTable g_strAlertUpdate = {
    {"UPDATE", "Update new version.", "Do you want to update the game?", ""},
    {"업데이트", "새로운 버전이 나왔습니다.", "게임을 업데이트 하시겠습니까?", ""},
    {"UPDATE", "Update new version.", "Do you want to update the game?", ""},
    {"UPDATE", "Update new version.", "Do you want to update the game?", ""},
    {"UPDATE", "Cập nhật phiên bản mới.", "Bạn có muốn cập nhật trò chơi?", ""},
    {"UPDATE", "อัปเดตเวอร์ชันใหม่.", "คุณต้องการอัพเดตเกม?", ""},
    {"UPDATE", "Actualizar nueva versión.", "Quieres actualizar el juego?", ""},
    {"UPDATE", "Aktualisieren Sie die neue Version.", "Möchtest du das Spiel aktualisieren?", ""},
    {"UPDATE", "Mettre à jour la nouvelle version.", "Voulez-vous mettre à jour le jeu?", ""},
};

XMessageTable g_strAlertCompleted = {
    {"COMPLETED", "Congratulations!", "Thank you.", ""},
    {"알림", "축하합니다!", "감사합니다.", ""},
    {"COMPLETED", "Поздравления!", "Thank you.", ""},
    {"COMPLETED", "Parabéns!", "Thank you.", ""},
    {"COMPLETED", "Xin chúc mừng!", "Cảm ơn bạn.", ""},
    {"COMPLETED", "ยินดีด้วย!", "ขอขอบคุณ.", ""},
    {"COMPLETED", "Felicitaciones!", "Gracias.", ""},
    {"COMPLETED", "Herzliche Glückwünsche!", "Vielen Dank.", ""},
    {"COMPLETED", "Toutes nos félicitations!", "Je vous remercie.", ""},
};

XMessageTable g_strAlertBonus = {
    {"BONUS", "Congratulations!", "You earned gold and gems", ""},
    {"BONUS", "축하합니다!", "골드와 젬을 획득하였습니다.", ""},
    {"BONUS", "Congratulations!", "You earned gold and gems", ""},
    {"BONUS", "Congratulations!", "You earned gold and gems", ""},
    {"BONUS", "Xin chúc mừng!", "Bạn kiếm được vàng và ngọc.", ""},
    {"BONUS", "ยินดีด้วย!", "คุณได้รับทองและเพชร", ""},
    {"BONUS", "Felicitaciones!", "Has ganado oro y gemas.", ""},
    {"BONUS", "Herzliche Glückwünsche!", "Du hast Gold und Juwelen verdient.", ""},
    {"BONUS", "Toutes nos félicitations!", "Tu as gagné de l'or et des gemmes.", ""},
};

XMessageTable g_strAlertInternet = {
    {"INTERNET", "Please check your internet or Wi-Fi", "You are unable to excute ADS.",
     "Please make sure you are logged in to the Play Store."},
    {"INTERNET", "Wi-Fi 또는 모바일 데이터가 켜져있는지 확인한 후 다시 시도하세요.",
     "일시적으로 광고를 실행할 수 없습니다.", "플레이 스토어에 로그인이 되어있는지 확인해주세요."},
    {"INTERNET", "Please check your internet or Wi-Fi", "You are unable to excute ADS.",
     "Пожалуйста, убедитесь, что вы вошли в PLAY STORE."},
    {"INTERNET", "Please check your internet or Wi-Fi", "You are unable to excute ADS.",
     "Certifique-se de estar logado na PLAY STORE."},
    {"INTERNET", "kiểm tra internet hoặc Wi-Fi", "Bạn không thể thực hiện ADS.",
     "Hãy đảm bảo rằng bạn đã đăng nhập vào PLAY STORE."},
    {"INTERNET", "ตรวจสอบอินเทอร์เน็ตหรือ Wi-Fi", "คุณไม่สามารถดำเนินการได้ ADS.",
     "โปรดตรวจสอบให้แน่ใจว่าคุณได้ลงชื่อเข้าใช้ PLAY STORE"},
    {"INTERNET", "verifique internet o Wi-Fi", "No puedes ejecutar ADS.",
     "Asegúrate de haber iniciado sesión en PLAY STORE."},
    {"INTERNET", "Überprüfen Sie Internet oder Wi-Fi", "Sie können nicht ausführen ADS.",
     "Bitte stellen Sie sicher, dass Sie im PLAY STORE angemeldet sind."},
    {"INTERNET", "vérifier internet ou Wi-Fi", "Vous êtes incapable d'exécuter ADS.",
     "Assurez-vous d'être connecté au PLAY STORE."},
};

#define IN_APP \
  "IN-APP", "Do Not Exit or Turn Off \nYour Device While Purchasing. \nIN-APP PURCHASES."

XMessageTable g_strAlertInApp = {
    {IN_APP, "Please wait for loading to complete. \nIt will be completed in a moment.", ""},
    {"인앱 결제", "결제 중에는 게임을 종료하거나 \n기기를 끄지 마세요.",
     "로딩이 완료될 때 까지 기다려 주세요. \n잠시 후 완료 됩니다.", ""},
    {IN_APP, "Пожалуйста, дождитесь завершения загрузки. \nЭто будет завершено в данный момент.",
     ""},
    {IN_APP, "Por favor, aguarde o carregamento para completar. \nSerá concluído em um momento.",
     ""},
    {IN_APP, "Xin vui lòng chờ tải để hoàn thành. \nNó sẽ được hoàn thành trong giây lát.", ""},
    {IN_APP, "โปรดรอให้การโหลดเสร็จสมบูรณ์ \nมันจะแล้วเสร็จในอีกสักครู่", ""},
    {IN_APP, "Por favor, espere a que se complete la carga. \nSe completará en un momento.", ""},
    {IN_APP,
     "Bitte warten Sie, bis der Ladevorgang abgeschlossen ist. \nEs wird in Kürze fertiggestellt.",
     ""},
    {IN_APP, "Veuillez attendre que le chargement soit terminé. \nCe sera terminé dans un instant.",
     ""},
};

#undef IN_APP

#define MAIL_THANKS "Thanks for sending a mail. \nPlease confirm our reply mail."
#define VIP_THANKS "You are a VIP Hero. \nThank you."

XMessageTable g_strAlertMail = {
    {MAIL_THANKS, "Your internet connection is unstable. \nPlease try again.", VIP_THANKS, ""},
    {"메일을 보내주셔서 감사합니다. \n답장 메일을 확인해 주세요.",
     "인터넷 연결이 불안정합니다. \n다시 시도해 주세요.", "VIP 히어로 입니다. \n감사합니다.", ""},
    {MAIL_THANKS, "Интернет-соединение нестабильно. \nПопробуй ещё раз.", VIP_THANKS, ""},
    {MAIL_THANKS, "Sua conexão com a internet está instável. \nTente novamente.", VIP_THANKS, ""},
    {MAIL_THANKS, "Kết nối internet của bạn không ổn định. \nVui lòng thử lại.", VIP_THANKS, ""},
    {MAIL_THANKS, "การเชื่อมต่ออินเทอร์เน็ตไม่เสถียร \nโปรดลองอีกครั้ง.", VIP_THANKS, ""},
    {MAIL_THANKS, "Tu conexión a internet es inestable. \nInténtalo de nuevo.", VIP_THANKS, ""},
    {MAIL_THANKS, "Deine Internetverbindung ist instabil. \nBitte versuche es erneut.", VIP_THANKS,
     ""},
    {MAIL_THANKS, "Ta connexion internet est instable. \nRéessaie plus tard.", VIP_THANKS, ""},
};

#undef MAIL_THANKS
#undef VIP_THANKS

XMessageTable g_strAlertUnsaved = {
    {"Your progress could not be saved.\nIs there room on the disk?"},
    {"진행 상황을 저장하지 못했습니다.\n저장 공간이 남아 있나요?"},
    {"Не удалось сохранить прогресс.\nЕсть ли место на диске?"},
    {"Não foi possível salvar seu progresso.\nHá espaço no disco?"},
    {"Không thể lưu tiến trình của bạn.\nBộ nhớ còn chỗ trống không?"},
    {"บันทึกความคืบหน้าไม่ได้\nยังมีพื้นที่ว่างในเครื่องหรือไม่"},
    {"No se pudo guardar tu progreso.\n¿Queda espacio en el disco?"},
    {"Dein Fortschritt konnte nicht gespeichert werden.\nIst noch Speicherplatz frei?"},
    {"Ta progression n'a pas pu être enregistrée.\nReste-t-il de la place sur le disque ?"},
};

XMessageTable g_strAlertName = {
    {"Your name has spaces.", "User ID has spaces.",
     "A nickname with the same name already exists. \nPlease enter another name.",
     "The number of characters exceeded. \nPlease re-enter your nickname."},
    {"이름에 공백이 있습니다.", "사용자 ID에 공백이 있습니다.",
     "같은 이름의 닉네임이 이미 있습니다. \n다른 이름을 입력해 주세요.",
     "글자 수를 초과하였습니다. \n닉네임을 다시 입력해 주세요."},
    {"В твоём имени есть пробелы.", "В ID пользователя есть пробелы.",
     "Такой никнейм уже существует. \nВведи другое имя.",
     "Превышено количество символов. \nВведи никнейм ещё раз."},
    {"Seu nome tem espaços.", "O ID do usuário tem espaços.",
     "Já existe um apelido com o mesmo nome. \nDigite outro nome.",
     "O número de caracteres foi excedido. \nDigite seu apelido novamente."},
    {"Tên của bạn có khoảng trắng.", "ID người dùng có khoảng trắng.",
     "Biệt danh này đã tồn tại. \nVui lòng nhập tên khác.",
     "Vượt quá số ký tự. \nVui lòng nhập lại biệt danh."},
    {"ชื่อของคุณมีช่องว่าง.", "ID ผู้ใช้มีช่องว่าง.", "มีชื่อเล่นนี้อยู่แล้ว \nโปรดป้อนชื่ออื่น.",
     "จำนวนตัวอักษรเกินกำหนด \nโปรดป้อนชื่อเล่นอีกครั้ง."},
    {"Tu nombre tiene espacios.", "El ID de usuario tiene espacios.",
     "Ya existe un apodo con el mismo nombre. \nIntroduce otro nombre.",
     "Se ha superado el número de caracteres. \nVuelve a introducir tu apodo."},
    {"Dein Name enthält Leerzeichen.", "Die Benutzer-ID enthält Leerzeichen.",
     "Dieser Spitzname existiert bereits. \nBitte gib einen anderen Namen ein.",
     "Die Anzahl der Zeichen ist überschritten. \nBitte gib deinen Spitznamen erneut ein."},
    {"Ton nom contient des espaces.", "L'ID utilisateur contient des espaces.",
     "Ce pseudo existe déjà. \nChoisis un autre nom.",
     "Le nombre de caractères est dépassé. \nChoisis un pseudo plus court."},
};

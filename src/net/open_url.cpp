#include "net/open_url.h"

void CXGameUINetWork::SetOpenUrl(int) {}

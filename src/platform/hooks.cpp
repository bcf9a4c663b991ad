// Empty parts of the layer, overridden by the real ones as soon as those exist.
#include "platform/internal.h"

#define HOOK __attribute__((weak))

namespace platform::internal {

HOOK void openRequests() {}
HOOK void pumpRequests() {}
HOOK void closeRequests() {}
HOOK void openSound() {}
HOOK void closeSound() {}
HOOK void openLabels() {}
HOOK void closeLabels() {}
HOOK void drawNotices() {}
HOOK bool noticeTouch(bool) { return false; }
HOOK void offerDesktopAnswers() {}
HOOK void setTextTarget(TextTarget*) {}
HOOK TextTarget* textTarget() { return nullptr; }

}  // namespace platform::internal

#pragma once

class CXGameUIScene;

// A list of cards opens with this one again, also in the next view. `kind`: SelectKind
void RememberSelection(CXGameUIScene& scene, int kind, int card);

#pragma once

class CXGameUIScene;

// Sends the player's own way; the window fetches the others'.
void OpenSharkRankings(CXGameUIScene& scene);

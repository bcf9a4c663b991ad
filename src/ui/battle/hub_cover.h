#pragma once

class CXGameUIScene;

// Whether a screen of the hub covers the whole picture, so that nothing below it has to be painted.
bool IsHubCovered(const CXGameUIScene& scene);

#include "ui/lobby/elements/element_catalogue.h"

#include "ui/lobby/hub_state.h"

const XElementRange kHeroCards{
    99, 156, ID_SHOPSELECT_HEROES, 152, 737, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 0};
const XElementRange kDroidCards{
    319, 330, ID_SHOPSELECT_DROIDS, 329, 737, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 1};
const XElementRange kBugCards{332, 343, ID_SHOPSELECT_BUGS, 342, 737, {70, 183}, 3, 80, 0.5f, 0.5f,
                              3,   2};
const XElementRange kDevilCards{
    345, 365, ID_SHOPSELECT_DEVILS, 359, 737, {70, 183}, 3, 80, 0.5f, 0.5f, 3, 3};

// The new decks stand behind the base deck like cards of a stack.
const XElementRange kDeckSlots[6] = {
    {45, 52, ID_SHOPSELECT_DECK_HEROES, 53, 745, {215, 575}, 8, 99, 0.95f, 0.95f, 7, 0},
    {10000, 10007, ID_SHOPSELECT_DECK_DROIDS, 10008, 745, {215, 575}, 8, 99, 0.95f, 0.95f, 7, 0},
    {20000, 20007, ID_SHOPSELECT_DECK_BUGS, 20008, 745, {215, 575}, 8, 99, 0.95f, 0.95f, 7, 0},
    {30000, 30007, ID_SHOPSELECT_DECK_DEVILS, 30008, 745, {215, 575}, 8, 99, 0.95f, 0.95f, 7, 0},
    {40000, 40007, ID_SHOPSELECT_DECK_NEW01, 40008, 745, {225, 565}, 8, 99, 0.95f, 0.95f, 20, 0},
    {40008, 40015, ID_SHOPSELECT_DECK_NEW02, 40016, 745, {235, 555}, 8, 99, 0.95f, 0.95f, 20, 0},
};

const XElementRange kToolCards{
    158, 192, ID_SHOPSELECT_TOOLS, 171, 737, {122, 200}, 6, 100, 0.85f, 0.6f, 3, 0};
const XElementRange kShipCards{
    194, 205, ID_SHOPSELECT_BATTLESHIP, 200, 737, {70, 168}, 3, 80, 0.5f, 0.5f, 3, 0};
const XElementRange kWeaponCards{
    207, 218, ID_SHOPSELECT_WEAPONS, 213, 737, {338, 148}, 3, 80, 1, 0.5f, 3, 1};
const XElementRange kFactoryCards{
    225, 260, ID_SHOPSELECT_FACTORY, 245, 737, {122, 200}, 6, 100, 1.2f, 0.6f, 3, 0};
const XElementRange kSuitCards{
    100145, 100171, ID_SHOPSELECT_SUITS, 100165, 737, {157, 163}, 3, 80, 1, 0.5f, 3, 0};
const XElementRange kMechanicCards{
    140000, 140011, ID_SHOPSELECT_MECHANIC, 140003, 737, {70, 168}, 3, 80, 0.5f, 0.5f, 3, 0};
const XElementRange kCostumeCards{
    // a hero's two costumes below each other
    120000, 120041, ID_SHOPSELECT_COSTUME, 120042, 742, {212, 180}, 1, 85, 1, 1, 3, 5};

const XElementPlace kPanelHeaders[16] = {
    {289, 744, 5, 0, {700, 462}, 1},
    {290, 741, 30, 1, {568, 470}, 1},
    {291, 744, 5, 0, {673, 575}, 1},
    {292, 744, 5, 0, {673, 575}, 1},
    {293, 744, 5, 0, {880, 560}, 1},
    {294, 744, 9, 0, {964, 560}, 1},
    {295, 744, 9, 1, {796, 560}, 1},
    {296, 744, 5, 0, {700, 540}, 1},
    {297, 741, 30, 1, {568, 470}, 1},
    // The money bar
    {298, 736, 0, 1, {638, 27.5f}, 0.605f},
    {299, 736, 0, 0, {808.5f, 27.5f}, 0.605f},
    {300, 736, 0, 2, {979, 27.5f}, 0.605f},
    {301, 744, 5, 1, {463, 575}, 1},
    {302, 744, 5, 1, {463, 575}, 1},
    {303, 744, 5, 1, {488, 540}, 1},
    {304, 744, 5, 1, {840, 452}, 1},
};

const XElementPlace kHubButtons[25] = {
    {262, 736, 34, 0, {145, 70}, 0.8f},   // free gems
    {263, 736, 11, 0, {1111, 35}, 0.4f},  // settings
    {264, 736, 13, 0, {55, 250}, 0.8f},   // guide
    {265, 736, 12, 0, {55, 160}, 0.8f},   // rankings
    {266, 736, 8, 0, {1030, 420}, 1},     // VS
    {267, 736, 5, 0, {1030, 570}, 1},     // battle
    {268, 736, 6, 0, {1030, 280}, 1},     // wave
    {269, 736, 7, 0, {860, 350}, 1},      // combat
    {270, 736, 9, 0, {1030, 350}, 1},     // colony
    {271, 736, 1, 0, {100, 575}, 1},      // suits
    {272, 736, 2, 0, {240, 575}, 1},      // factory
    {273, 736, 3, 0, {520, 575}, 1},      // tools
    {274, 736, 4, 0, {660, 575}, 1},      // heroes
    {275, 736, 33, 0, {380, 575}, 1},     // battle ship
    {277, 744, 10, 2, {718, 375}, 1},     // pause: retry
    {278, 744, 10, 1, {568, 375}, 1},     // pause: resume
    {279, 736, 22, 0, {55, 70}, 0.8f},    // event shop
    {280, 736, 23, 0, {860, 280}, 1},     // zombies
    {281, 736, 26, 0, {820, 425}, 0.9f},  // showdown
    {282, 736, 27, 0, {145, 160}, 0.8f},  // gift box
    {283, 744, 10, 0, {418, 375}, 1},     // pause: play type
    {284, 736, 40, 0, {145, 250}, 0.8f},  // pause: event pack
    {285, 736, 11, 1, {145, 250}, 0.8f},  // stage panel
    {286, 736, 37, 0, {860, 420}, 1},     // shark
    {288, 736, 43, 0, {800, 575}, 1},     // mechanic
};

const XElementPlace kStagePanelButtons[4] = {
    {305, 736, 14, 0, {408, 315}, 0.6f},
    {306, 736, 14, 1, {628, 315}, 0.6f},
    {307, 736, 44, 1, {518, 415}, 1},
    {308, 736, 44, 3, {518, 315}, 0.95f},
};

const XElementPlace kUpdatePlace{311, 736, 41, 0, {55, 340}, 0.8f};
const XElementPlace kFreeGemPlace2{318, 736, 34, 0, {70, 120}, 1};

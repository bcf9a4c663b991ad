#pragma once

// The sheets of the battle view's bank, under the names of their files. The bank is filled in
// ui/battle/battle_ui_sheets.cpp; a sheet that isn't in it draws nothing.
enum SheetID {
  shoot01 = 581,  // shots and their impacts
  shoot02 = 582,

  fx_particle02 = 599,
  fx_particle03 = 600,
  fx_particle10 = 607,  // impacts of hurled bodies
  fx_particle11 = 608,  // crust of a petrified unit
  fx_particle14 = 611,
  fx_particle16 = 613,  // hit marks, flames, smoke
  fx_particle17 = 614,  // the same in another colour
  fx_particle18 = 615,  // guard flashes, leader marks; the next sheet for the enemy
  fx_particle19 = 616,
  fx_particle20 = 617,
  fx_particle21 = 618,  // teleports
  fx_particle22 = 619,
  fx_particle23 = 620,  // dust and rings
  fx_particle24 = 621,
  fx_particle27 = 624,  // sparkle of healing
  fx_particle28 = 625,
  fx_particle29 = 626,
  fx_particle30 = 627,  // fire

  item01 = 673,  // things to pick up, to item12

  ui_battle01 = 736,  // hub buttons, money
  ui_battle02 = 737,  // item frames, boost marks, deck cards
  ui_battle03 = 738,  // results, continuing
  ui_battle04 = 739,  // fingers, arrows and bubbles that help, lists
  ui_battle06 = 741,  // popups
  ui_battle07 = 742,  // costumes
  ui_battle09 = 744,  // upgrade screens, the hand that points, the steered unit's panel
  ui_battle10 = 745,  // production buttons, frames of HP bars
  ui_battle11 = 746,  // VS and combat lobbies
  ui_battle12 = 747,
  ui_battle14 = 749,  // the stick, attack buttons, dialogue
  ui_battle15 = 750,
  ui_battle16 = 751,
  ui_battle17 = 752,  // fills of gauges: the player's HP
  ui_battle18 = 753,  // the enemy's HP
  ui_battle19 = 754,
  ui_battle20 = 755,  // cards, arrows, buttons along the upper edge
  ui_battle22 = 757,  // the shield's fill
  ui_battle23 = 758,  // icons of skills and items
  ui_battle25 = 760,  // suits
  ui_battle26 = 761,  // the buster's fill
  ui_battle27 = 762,
  ui_battle28 = 763,
  ui_battle29 = 764,  // dark covers of closed buttons, to ui_battle32
  ui_battle30 = 765,
  ui_battle31 = 766,
  ui_battle32 = 767,

  ui_battle01_01 = 770,  // to ui_battle01_08
  ui_battle09_01 = 779,
  ui_battle12_06 = 780,  // gauges of the stick
  ui_battle12_07 = 781,

  ui_popup01 = 799,
  ui_shop04 = 803,  // flags of the nations
  ui_shop06 = 804,
  ui_shop11 = 806,  // shop pictures
  ui_shop14 = 809,  // background of screens
};

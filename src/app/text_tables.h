#pragma once

// The screens' text tables, in the order of assets/texts/tables.txt.
enum TextTable {
  kTextCostumes,      // costumes, and short words about them
  kTextButtons,       // buttons and short messages
  kTextAbilities,     // what units can do
  kTextRefusals,      // what cannot be done now
  kTextReports,       // results, rewards and ended offers
  kTextSpare,         // not used
  kTextForts,         // names of the forts
  kTextHeadings,      // headings
  kTextReminders,     // reminders and offers in battle
  kTextOffers,        // times of offers
  kTextOrders,        // orders during a battle, and hints about them
  kTextItemUses,      // what the factory's items do
  kTextMenus,         // the hub's menus
  kTextFamilies,      // names of the families
  kTextDeckFamilies,  // the same, and any
  kTextCaptions,      // captions of cards and panels
  kTextItems,         // the factory's items
  kTextSuitGoals,     // what earns a suit
  kTextWalkerHints,   // about walkers
  kTextDistances,     // from very far to very near
  kTextWaves,         // waves, and families that open
  kTextColony,        // buildings of the colony
  kTextColonyHints,   // about its battles
  kTextGuideBattle,   // the game guide: battles
  kTextGuideTips,     // its tips
  kTextTraining,      // the first battles
  kTextRankings,      // rankings and matches
  kTextBackups,       // saves on the server
  kTextShop,          // the shop
  kTextFriends,       // friends
  kTextFortNotes,     // about the forts
  kTextTools,         // tools
  kTextWeapons,       // captions of weapons
  kTextSuits,         // suits
  kTextSuitGains,     // what a suit gives
  kTextWalkers,       // walkers
  kTextFirstFort,     // weapons of the first fort, then of the others
  kTextSecondFort,
  kTextThirdFort,
  kTextFourthFort,
  kTextFifthFort,
  kTextSixthFort,
  kTextHeroNames,
  kTextDroidNames,
  kTextBugNames,
  kTextDevilNames,
};

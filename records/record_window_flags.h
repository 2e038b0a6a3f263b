#pragma once

// What whoever opens the window of a record wishes of it.
enum ERecordWindowFlags : int {
    // --- Of a dog
    kWithoutAncestors = 0x1,
    kSexFixed = 0x2,
    kShownAsFather = 0x4, // by its icon
    kShownAsMother = 0x8,
    kOwnerFixed = 0x10,
    kBreederFixed = 0x20,
    kBirthDateFixed = 0x40,
    kNoAutomaticBreeder = 0x80, // from a kennel name in its own
    kNoAutomaticOwner = 0x100,

    // --- Of any record; the first two show the ordinary window
    kAdvancedEntry = 0x1000000,
    kQuickEntry = 0x4000000,
    kStartOnNotes = 0x8000000,
    kStartOnUserFields = 0x10000000,
};

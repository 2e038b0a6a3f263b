#pragma once

#include "platform/data/base/collections.h"

#include <cstdint>

class CRegister;

// What a walk through the ancestors of one dog finds. Parents are generation 1. An ancestor counts once for each path
// that leads to it.
struct CInbreedingResult {
    double coefficient = 0;
    int generations = 0;         // how far back the walk went
    int generationsReached = 0;  // the last one with anybody in it
    int completeGenerations = 0; // up to the first gap
    std::int64_t possibleAncestors = 0;
    int ancestorsFound = 0;
    int distinctAncestors = 0;
    int commonAncestors = 0; // found on both sides
    int repeatedAncestors = 0;
    int milliseconds = 0;
    int loopStart = 0, loopEnd = 0; // places on the path; an end above 0: somebody is his own ancestor
    bool isTooLarge = false;        // for a coefficient
    CString report = {};            // describes the loop
};

inline constexpr int kLeastGenerations = 2, kMostGenerations = 20;

// The field "InbreedingCoefficient". First option: which of the results, 0 (the coefficient) to 9 (the report); second:
// how many generations.
CString InbreedingFieldText(CRegister &animals, int recordNo, const CStringArray &options);
CString FormatInbreedingPercent(double coefficient); // "6.3%"; halves are rounded up

#pragma once

// Indexes that registers of both kinds have, by the names under which they are stored.
inline constexpr char kUniqueIndex[] = "d-uniq"; // all records by their unique fields; follows a transaction at once
inline constexpr char kSearchResultsIndex[] = "subset";

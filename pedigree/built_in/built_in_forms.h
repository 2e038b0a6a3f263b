#pragma once

#include "db/schema/form_catalogue.h"

// The pedigree certificates that come with the program.

inline constexpr int kPedigreeItemId = 41;
inline constexpr char kDefaultPedigreeForm[] = "Pedigree - 4 G Copperplate - With Signature, Watermark";
inline constexpr char kSampleWatermark[] = "SamplePictures\\SampleWatermark.mgf";

std::vector<CBuiltInForm> BuiltInFormCatalogue();

#pragma once

#include <string>

// The bytes of a WAV file: two soft notes, played when a dog has been entered.
std::string MakeChime();

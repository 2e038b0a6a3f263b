#pragma once

inline constexpr char kProgramVersion[] = "2.7"; // as CMakeLists.txt has it

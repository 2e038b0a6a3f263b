#pragma once

#include <span>
#include <string_view>

struct CEmbeddedFile {
    std::string_view name; // relative to resources/
    std::string_view text;
};

// All files of resources/, in the order of their names. Written by tools/embed_resources.cmake.
std::span<const CEmbeddedFile> EmbeddedFiles();

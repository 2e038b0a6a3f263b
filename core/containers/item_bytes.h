#pragma once

#include "platform/data/files/archive.h"

#include <functional>
#include <span>
#include <vector>

// The stored form of a vector of plain items, whatever their size, which is never 0.
//
//   WORD FD03 | WORD 0 | section { DWORD item size | DWORD count | the items }
void StoreItemBytes(CArchive &archive, UINT itemSize, std::span<const BYTE> bytes);
std::vector<BYTE> LoadItemBytes(CArchive &archive, UINT itemSize); // items of another size are refused
// The same, to where "makeRoom" says when it is told how many there are.
void LoadItems(CArchive &archive, UINT itemSize, const std::function<void *(DWORD count)> &makeRoom);

#pragma once

#include "pictures/picture_options.h"
#include "platform/data/base/string.h"

class CPicture;

// A picture of the cache that the whole program shares, in which a file is read once for each set of options that
// makes a difference. Pictures that nobody refers to stay until the cache is full; then they all go.
class CCachedPicture {
public:
    CCachedPicture() = default;
    CCachedPicture(const CCachedPicture &other) { *this = other; }
    CCachedPicture &operator=(const CCachedPicture &other);
    ~CCachedPicture() { Release(); }

    BOOL Load(const CString &name, const CPictureOptions &options = {}); // FALSE leaves the handle as it was
    const CPicture *GetPicture() const;                                  // null without one
    void Release();

private:
    static void TrimCache();
    static void EvictSlot(int slot);
    static void SwapSlots(int one, int other);
    void Refer(int slot);

    int m_slot = -1;
};

std::int64_t SetPictureCacheLimit(); // to a quarter of the machine's memory; returns its bytes
std::int64_t GetPictureCacheLimit();
void ClearPictureCache();

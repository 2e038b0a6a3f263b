/*
 * Holds the pictures that were read in a vector of slots and counts the handles that refer to
 * each. A handle is an index into that vector, so slots are emptied and filled again but not
 * removed, apart from ClearPictureCache. Load looks for a fitting slot, reads the file if there is
 * none, and takes a reference; g_memoryInUse follows the sizes and decides when pictures without
 * references go.
 */
#include "pictures/cached_picture.h"

#include "core/files/paths.h"
#include "core/program/machine.h"
#include "pictures/picture.h"

#include <cmath>
#include <utility>

namespace {

constexpr std::int64_t kMegabyte = 1 << 20, kLeastMegabytes = 8;
constexpr double kScaleTolerance = 0.0005;

struct CSlot {
    std::unique_ptr<CPicture> picture; // null: the slot is empty
    CString name;
    CPictureOptions options;
    int references = 0;

    // Only the options that make a difference to its kind of picture count.
    bool Matches(const CString &wantedName, const CPictureOptions &wanted) const {
        if (!picture || name != wantedName || std::abs(options.scale - wanted.scale) > kScaleTolerance)
            return false;
        // Flags are compared as zero or not, so 1 and -1 count as equal.
        if (picture->IsBitmap() &&
            (options.colourDepth != wanted.colourDepth || !options.colourFlag != !wanted.colourFlag ||
             options.resolution != wanted.resolution || options.page != wanted.page ||
             !options.maskFlag != !wanted.maskFlag))
            return false;
        if (picture->IsMonochrome() && options.colour != wanted.colour)
            return false;
        return !picture->CanRecolour() || std::abs(options.lightenFactor - wanted.lightenFactor) <= kLightenTolerance;
    }
};

std::vector<CSlot> &g_slots = *new std::vector<CSlot>; // never freed: a handle may be a static that ends later
std::int64_t g_memoryInUse = 0, g_limit = kLeastMegabytes * kMegabyte;

// The number of slots when there is none.
int FindSlot(const std::function<bool(const CSlot &)> &wanted) {
    return int(std::ranges::find_if(g_slots, wanted) - g_slots.begin());
}

bool IsSlot(int slot) { return slot >= 0 && slot < std::ssize(g_slots); }

} // namespace

CCachedPicture &CCachedPicture::operator=(const CCachedPicture &other) {
    Refer(other.m_slot);
    return *this;
}

BOOL CCachedPicture::Load(const CString &name, const CPictureOptions &options) {
    const CString key = NormalisePath(name);
    if (key.IsEmpty())
        return FALSE;
    int slot = FindSlot([&](const CSlot &candidate) { return candidate.Matches(key, options); });
    const bool isNew = !IsSlot(slot);
    if (isNew) {
        TrimCache();
        auto picture = std::make_unique<CPicture>();
        if (!picture->LoadFile(key, options))
            return FALSE;
        // With none empty the search returns the size, say 5, which is the index of the slot that
        // is then added.
        slot = FindSlot([](const CSlot &candidate) { return !candidate.picture; });
        if (!IsSlot(slot))
            g_slots.emplace_back();
        g_memoryInUse += picture->GetMemorySize();
        g_slots[slot] = {std::move(picture), key, options};
    }
    // What is in use moves to the front, where it is found soonest.
    const int unused = FindSlot([](const CSlot &candidate) { return candidate.references <= 0; });
    // Handles hold indexes, so two slots may change places only while neither has a reference. If
    // the picture is in slot 7 and slot 2 is unused, the contents are swapped and slot becomes 2.
    if (unused < slot && g_slots[slot].references <= 0)
        SwapSlots(std::exchange(slot, unused), unused);
    Refer(slot);
    // Only now does the new picture have a reference, which keeps it when it has filled the cache
    // itself.
    if (isNew)
        TrimCache();
    return TRUE;
}

const CPicture *CCachedPicture::GetPicture() const { return IsSlot(m_slot) ? g_slots[m_slot].picture.get() : nullptr; }

void CCachedPicture::Refer(int slot) {
    // The new reference is taken before the old one is given up; else assigning a handle to itself
    // could evict its own picture.
    if (IsSlot(slot))
        ++g_slots[slot].references;
    Release();
    m_slot = slot;
}

void CCachedPicture::Release() {
    const int slot = std::exchange(m_slot, -1);
    if (IsSlot(slot) && --g_slots[slot].references <= 0 && g_memoryInUse >= g_limit)
        EvictSlot(slot);
}

void CCachedPicture::TrimCache() {
    if (g_memoryInUse < g_limit)
        return;
    for (int slot = 0; IsSlot(slot); ++slot)
        if (g_slots[slot].references <= 0)
            EvictSlot(slot);
}

void CCachedPicture::EvictSlot(int slot) {
    // GetMemorySize must give the same as when Load added it, or the sum drifts.
    if (g_slots[slot].picture)
        g_memoryInUse -= g_slots[slot].picture->GetMemorySize();
    g_slots[slot] = {};
}

void CCachedPicture::SwapSlots(int one, int other) { std::swap(g_slots[one], g_slots[other]); }

std::int64_t GetPictureCacheLimit() { return g_limit; }

std::int64_t SetPictureCacheLimit() {
    // 4096 MB of memory allow 1024 MB, and 16 MB still allow 8.
    return g_limit = std::max<std::int64_t>(GetPhysicalMemoryMB() / 4, kLeastMegabytes) * kMegabyte;
}

void ClearPictureCache() {
    g_slots.clear();
    g_memoryInUse = 0;
}

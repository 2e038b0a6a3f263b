#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>

using BYTE = std::uint8_t;
using WORD = std::uint16_t;
using DWORD = std::uint32_t;
using LONG = std::int32_t;
using UINT = unsigned int;
using BOOL = int;
using WPARAM = std::uintptr_t;
using LPARAM = std::intptr_t;
using LRESULT = std::intptr_t;
using COLORREF = DWORD; // 0x00bbggrr

constexpr BOOL TRUE = 1;
constexpr BOOL FALSE = 0;

constexpr COLORREF RGB(int red, int green, int blue) {
    return COLORREF(red & 0xFF) | COLORREF(green & 0xFF) << 8 | COLORREF(blue & 0xFF) << 16;
}
constexpr int GetRValue(COLORREF colour) { return colour & 0xFF; }
constexpr int GetGValue(COLORREF colour) { return colour >> 8 & 0xFF; }
constexpr int GetBValue(COLORREF colour) { return colour >> 16 & 0xFF; }

constexpr COLORREF kAutomaticColour = 0xFF000000;

constexpr WORD LOWORD(std::uintptr_t value) { return WORD(value); }
constexpr WORD HIWORD(std::uintptr_t value) { return WORD(value >> 16); }
constexpr int SignedLow(std::intptr_t value) { return std::int16_t(value); }
constexpr int SignedHigh(std::intptr_t value) { return std::int16_t(value >> 16); }
constexpr DWORD MAKELONG(int low, int high) { return DWORD(WORD(low)) | DWORD(WORD(high)) << 16; }

// A handle is an index into a table that never reuses one, so a stale handle is harmless. It travels through message
// parameters, and an empty one converts from and compares with nullptr.
template <class Tag> struct THandle {
    std::uintptr_t value = 0;

    constexpr THandle() = default;
    constexpr THandle(std::nullptr_t) {}
    template <class Integer> constexpr explicit THandle(Integer index) : value(std::uintptr_t(index)) {}

    constexpr explicit operator bool() const { return value != 0; }
    constexpr explicit operator WPARAM() const { return value; }
    constexpr explicit operator LPARAM() const { return LPARAM(value); }
    friend constexpr bool operator==(THandle, THandle) = default;
    friend constexpr auto operator<=>(THandle, THandle) = default;
};

using HWND = THandle<struct WindowTag>;
using HMENU = THandle<struct MenuTag>;
using HICON = THandle<struct IconTag>;
using HCURSOR = THandle<struct CursorTag>;
using HTREEITEM = THandle<struct TreeItemTag>;
using HACCEL = THandle<struct AcceleratorTag>;

// value * numerator / denominator in 64 bits, rounded to the nearest, halves away from zero; -1 when it does not fit.
int MulDiv(int value, int numerator, int denominator);

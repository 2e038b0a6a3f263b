/*
 * Turns the decoration of a page into list text and back. One template names the items in their
 * order for the writer and the reader alike, so the two can't drift apart. Later letters only add
 * items at the end, and FromText sets the defaults first, so what an older text lacks keeps its
 * default.
 */
#include "forms/form/page_decoration.h"

#include "core/program/colour_depth.h"
#include "core/texts/numbers.h"
#include "forms/storage/stored_items.h"

namespace {

template <class Items, class Page> void ExchangeWatermarkLook(Items &items, Page &page) {
    constexpr CItemCode kColourDepth{ColourDepthName, ParseColourDepth};
    items.Code(page.m_watermarkAlign, {CompassPositionName, ParseCompassPosition});
    items.Code(page.m_watermarkTiling, {NwtName, ParseNwt});
    items.TriState(page.m_watermarkStretch);
    // Holds the place of an item that has no member, so that the items after it stay in line.
    items.Unused();
    items.Code(page.m_printColourDepth, kColourDepth);
    items.TriState(page.m_printSmoothing);
    items.Unused();
    items.Code(page.m_screenColourDepth, kColourDepth);
    items.TriState(page.m_screenSmoothing);
    items.TriState(page.m_screenUsesPrintSettings);
    items.Percentage(page.m_watermarkMagnification);
    items.Text(page.m_watermarkPages);
    items.Length(page.m_watermarkShiftX);
    items.Length(page.m_watermarkShiftY);
    items.TriState(page.m_watermarkBleed);
}

template <class Items, class Page> void ExchangeItems(Items &items, Page &page) {
    items.Text(page.m_printerPaperName);
    // The writer is made with 'h', so it goes through all these blocks; a reader goes only as far
    // as the letter of its text.
    if (items.Since('b')) {
        items.TriState(page.m_watermarkFromFile);
        items.Text(page.m_watermarkFile);
        items.Text(page.m_watermarkFieldCode);
    }
    if (items.Since('c'))
        items.Unsigned(page.m_pageFlags);
    if (items.Since('d')) {
        ExchangeWatermarkLook(items, page);
        items.Text(page.m_description);
        items.Text(page.m_messageKey);
    }
    if (items.Since('e'))
        items.Object(page.m_pageBorder);
    if (items.Since('f'))
        items.Number(page.m_watermarkDpi);
    if (items.Since('g')) {
        items.Percentage(page.m_watermarkFade);
        items.Colour(page.m_watermarkColour);
    }
    if (items.Since('h'))
        items.TriState(page.m_watermarkTransparent);
}

} // namespace

CString CPageDecoration::ToText() const {
    CItemWriter items('h');
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CPageDecoration::FromText(const CString &text) {
    SetDefaults();
    // Each number counts the letter and all items up to that version. "c" has 6; "d" adds the 15
    // of the watermark's look, two unused ones among them, and two texts, which makes 23. A new
    // item needs a new letter here and in ToText, and a block of its own at the end.
    CItemReader items(text, {{'a', 2}, {'b', 5}, {'c', 6}, {'d', 23}, {'e', 24}, {'f', 25}, {'g', 27}, {'h', 28}});
    ExchangeItems(items, *this);
    return items.IsGood();
}

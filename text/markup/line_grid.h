#pragma once

// The pages that a text runs over, measured from its top. No line is cut by the end of one.
struct CLineGrid {
    int start = 0;  // room left on this page; below 0 for a text that begins between two
    int pitch = -1; // room on each later one; -1: there are no pages
    int gap = 0;    // between them, where frames and borders stand

    int PlaceLine(int top, int height) const; // there, or at the top of the next page
    CLineGrid Below(int height) const;        // as a text finds it that begins so much further down
};

#pragma once

#include "platform/window/drawing/tools.h"
#include "text/markup/line_grid.h"

class CMarkupPicture;
class CNamedStringMap;

// What a text is laid out into, in units of the device that measures.
struct CMarkupRoom {
    int width = 0;
    int height = -1;          // no limit
    int paragraphSpacing = 0; // points after a line feed
    CLineGrid grid = {};
    UINT flags = 0;              // CMarkupText::ELayoutFlags
    int pictureHeight = INT_MAX; // the most that one may take of the height
    int longestWholeWord = 0;    // words of no more letters are never broken
};

// Text in one font, or a picture, or the room of a tab.
struct CMarkupTextRun {
    int width = 0;
    int fontIndex = 0;
    CString text = {};
    std::shared_ptr<const CMarkupPicture> picture = {};
};

struct CMarkupLine {
    CRect rect;     // with the indent
    int firstX = 0; // the indent
    int maxAscent = 0;
    std::vector<CMarkupTextRun> runs;
};

// A text with tags (markup_reader.h lists them), laid out once and drawn at any scale, with the same line breaks on
// every device. A copy is as good as the original.
//
//     text.Layout(styles, &printer, "{b+}Rex{b-} of Avalon", "Normal", {.width = 2000});
//     text.AlignLines(CMarkupText::kCentred);
//     text.Draw(&screen, destination, clip);
class CMarkupText {
public:
    enum ELayoutFlags : UINT {
        kDropBlankLines = 1, // at both ends, and all but one of each run
        kVertical = 2,       // to be read from the bottom to the top
        kKeepLastLine = 4,   // unbroken, when no further one would fit
        kBreakWords = 8,     // those that are wider than a line
        kKeepNotes = 16,     // smaller type behind larger stays on one line, if it can
        kAllIsNote = 32,     // for kKeepNotes, also without larger type
    };
    enum EAlignment : int { kLeftAligned, kCentred, kRightAligned };
    enum EDrawFlags : UINT {
        kBlack = 1,
        kEllipsis = 2,            // ends the last line
        kEllipsisWhenClipped = 4, // when it runs past the clip
    };

    // Evaluates the bracket functions first. The style is a name of the map, or one written out; else "Default".
    void Layout(const CNamedStringMap &styles, CDC *dc, const CString &text, const CString &styleName,
                const CMarkupRoom &room);
    void AlignLines(int alignment); // against the widest one
    void Clear() { *this = CMarkupText(); }

    // Each axis is scaled by itself, so that the text fills the destination.
    void Draw(CDC *dc, const RECT &destination, const RECT &clip, UINT flags = 0) const;

    CSize GetSize() const { return m_vertical ? CSize(m_height, m_width) : CSize(m_width, m_height); } // on the page
    bool IsVertical() const { return m_vertical; }
    const std::vector<CMarkupLine> &GetLines() const { return m_lines; }

    struct CFontEntry {
        LOGFONT font; // on the device that measured
        COLORREF colour;
    };
    const CFontEntry &GetFont(int fontIndex) const { return m_fonts[fontIndex]; }

private:
    friend class CMarkupLayout;
    friend class CMarkupPainter;

    std::vector<CMarkupLine> m_lines;
    std::vector<CFontEntry> m_fonts;
    int m_width = 0, m_height = 0;               // along the lines and across them
    int m_leftOverhang = 0, m_rightOverhang = 0; // of ink beyond the lines; part of the width
    bool m_vertical = false;
};

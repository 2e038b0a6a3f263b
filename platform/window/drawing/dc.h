#pragma once

#include "platform/data/objects/object.h"
#include "platform/window/drawing/tools.h"

#include <utility>

class CWnd;
class QPainter;
class QPainterPath;
class QPaintDevice;
class QRect;
class QRectF;
class QTransform;

enum : UINT {
    DT_LEFT = 0,
    DT_TOP = 0,
    DT_CENTER = 1,
    DT_RIGHT = 2,
    DT_VCENTER = 4,
    DT_BOTTOM = 8,
    DT_WORDBREAK = 0x10,
    DT_SINGLELINE = 0x20,
    DT_EXPANDTABS = 0x40,
    DT_NOCLIP = 0x100,
    DT_EXTERNALLEADING = 0x200,
    DT_CALCRECT = 0x400,
    DT_NOPREFIX = 0x800,
    DT_EDITCONTROL = 0x2000, // with DT_WORDBREAK: a word that is too long is broken too
    DT_END_ELLIPSIS = 0x8000,
};
enum : UINT { ETO_OPAQUE = 2, ETO_CLIPPED = 4 };

enum : UINT { // sides and looks of DrawEdge
    BDR_RAISEDOUTER = 1,
    BDR_SUNKENOUTER = 2,
    BDR_RAISEDINNER = 4,
    BDR_SUNKENINNER = 8,
    EDGE_RAISED = BDR_RAISEDOUTER | BDR_RAISEDINNER,
    EDGE_SUNKEN = BDR_SUNKENOUTER | BDR_SUNKENINNER,
    EDGE_ETCHED = BDR_SUNKENOUTER | BDR_RAISEDINNER,
    EDGE_BUMP = BDR_RAISEDOUTER | BDR_SUNKENINNER,
    BF_LEFT = 1,
    BF_TOP = 2,
    BF_RIGHT = 4,
    BF_BOTTOM = 8,
    BF_RECT = 15,
    BF_ADJUST = 0x2000,
    BF_MIDDLE = 0x800,
};
enum : UINT { DFC_BUTTON = 4, DFC_SCROLL = 3, DFC_MENU = 2 };
enum : UINT {
    DFCS_BUTTONCHECK = 0,
    DFCS_BUTTONRADIO = 4,
    DFCS_BUTTONPUSH = 0x10,
    DFCS_SCROLLUP = 0,
    DFCS_SCROLLDOWN = 1,
    DFCS_SCROLLLEFT = 2,
    DFCS_SCROLLRIGHT = 3,
    DFCS_SCROLLCOMBOBOX = 5,
    DFCS_MENUARROW = 0,
    DFCS_MENUCHECK = 1,
    DFCS_MENUBULLET = 2,
    DFCS_INACTIVE = 0x100,
    DFCS_PUSHED = 0x200,
    DFCS_CHECKED = 0x400,
};

enum : int { HORZRES, VERTRES, LOGPIXELSX, LOGPIXELSY, BITSPIXEL, PLANES, TECHNOLOGY };
enum : int { PHYSICALWIDTH = 110, PHYSICALHEIGHT, PHYSICALOFFSETX, PHYSICALOFFSETY }; // of paper
enum : int { DT_RASDISPLAY = 1, DT_RASPRINTER = 2 };
enum : int { MM_TEXT, MM_ANISOTROPIC };

// Where everything is drawn: a window, a picture in memory, a page. Told apart by class. Right and bottom edges of
// shapes lie outside. Selecting an object or setting a colour returns the old one. A new context has a black pen, a
// white brush, the default font, and black text on white.
class CDC : public CObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CDC(); // measures like the screen, draws nowhere until a bitmap is selected
    explicit CDC(QPaintDevice *device, CSize dotsPerInch = {96, 96});
    ~CDC() override;
    CDC(const CDC &) = delete;
    CDC &operator=(const CDC &) = delete;

    bool IsPrinting() const { return m_printing; }
    // For the toolkit's own drawing, in logical units; to be left as it was. Null when nothing is drawn on.
    QPainter *GetPainter() const { return m_painter.get(); }
    double GetPixelRatio() const; // device pixels to a pixel of the program

    const CPen *SelectObject(const CPen *pen);
    const CBrush *SelectObject(const CBrush *brush);
    const CFont *SelectObject(const CFont *font);
    CBitmap *SelectObject(CBitmap *bitmap);
    const CFont *GetCurrentFont() const { return m_state.font; }

    COLORREF SetTextColor(COLORREF colour) { return std::exchange(m_state.textColour, colour); }
    COLORREF GetTextColor() const { return m_state.textColour; }
    COLORREF SetBkColor(COLORREF colour) { return std::exchange(m_state.backColour, colour); }
    COLORREF GetBkColor() const { return m_state.backColour; }
    int SetBkMode(int mode) { return std::exchange(m_state.backMode, mode); }
    int SaveDC();
    BOOL RestoreDC(int saved); // -1 = the last one

    // coordinates
    int SetMapMode(int mode);
    CSize SetWindowExt(int cx, int cy);
    CSize SetViewportExt(int cx, int cy);
    void DPtoLP(POINT *points, int count = 1) const;
    virtual int GetDeviceCaps(int index) const;

    // clip; regions are in device units, rectangles in logical ones
    void SelectClipRgn(const CRgn *region); // null = all
    CRgn GetClipRgn() const;
    void IntersectClipRect(const RECT &rect);
    void ExcludeClipRect(const RECT &rect);
    CRect GetClipBox() const;
    BOOL RectVisible(const RECT &rect) const;

    // shapes
    void FillRect(const RECT &rect, const CBrush *brush);
    void FillSolidRect(const RECT &rect, COLORREF colour); // sets the background colour too
    void FrameRect(const RECT &rect, const CBrush *brush);
    BOOL Rectangle(const RECT &rect);
    BOOL Ellipse(const RECT &rect);
    BOOL Polygon(const POINT *points, int count);
    BOOL PolyBezier(const POINT *points, int count);
    CPoint MoveTo(int x, int y);
    BOOL LineTo(int x, int y); // without its end point
    void Draw3dRect(const RECT &rect, COLORREF topLeft, COLORREF bottomRight);
    BOOL DrawEdge(RECT &rect, UINT edge, UINT flags);
    BOOL DrawFrameControl(const RECT &rect, UINT type, UINT state);
    void DrawFocusRect(const RECT &rect); // the second call undoes the first
    void InvertRect(const RECT &rect);

    // pictures
    BOOL DrawIcon(int x, int y, HICON icon);
    void DrawImage(const RECT &to, const QImage &image); // keeps the image's transparency and pixel ratio

    // text
    BOOL TextOut(int x, int y, const CString &text);
    BOOL ExtTextOut(int x, int y, UINT options, const RECT *rect, const CString &text);
    int DrawText(const CString &text, RECT *rect, UINT format); // its height
    // Fills that width from a point of its baseline: to the right, or upwards when it is vertical.
    void DrawTextRun(double x, double y, double width, std::string_view text, bool vertical = false);
    virtual CSize GetTextExtent(const char *text, int count) const;
    CSize GetTextExtent(const CString &text) const { return GetTextExtent(text, text.GetLength()); }
    CSize TabbedTextOut(int x, int y, const CString &text, const std::vector<int> &tabStops, int tabOrigin);
    virtual void GetTextMetrics(TEXTMETRIC *metric) const;
    virtual void GetCharABCWidths(BYTE first, BYTE last, ABC *widths) const;

    // An object that lives as long as the context, such as a cache of fonts.
    std::shared_ptr<CObject> m_attached;

protected:
    struct CTarget; // what is drawn on, dc_target.h

    struct CState {
        const CPen *pen = &kBlackPen;
        const CBrush *brush = &kWhiteBrush;
        const CFont *font = &GetDefaultGuiFont();
        COLORREF textColour = RGB(0, 0, 0), backColour = RGB(255, 255, 255);
        int backMode = OPAQUE;
        int mapMode = MM_TEXT;
        CSize windowExt{1, 1}, viewportExt{1, 1};
        CPoint position;
        std::shared_ptr<const CRgn> clip; // null = all
    };

    void BeginDrawing(std::unique_ptr<CTarget> target, QPaintDevice *device);
    void EndDrawing();
    // Draws on a window's surface: client area or whole window, clipped to what is visible of it and to that region, in
    // window coordinates.
    void AttachWindow(HWND window, bool wholeWindow, const QRegion *clip);

    bool m_printing = false;
    CSize m_dotsPerInch{96, 96};

private:
    const CFontMetrics &Metrics() const { return m_state.font->GetMetrics(); }
    QTransform GetMapping() const; // logical to device units
    void PlacePainter();
    QRegion GetClip() const; // in device units
    void SelectClip(std::shared_ptr<const CRgn> clip);

    // Lines are a whole number of device pixels thick, in logical units; never more than asked, but one at least.
    double GetThickness(int width) const;
    void FillSides(const QRectF &rect, double thickness, COLORREF topLeft, COLORREF bottomRight, UINT sides = BF_RECT);
    void Fill(const QRectF &rect, const CBrush &brush);
    void DrawMenuMark(const RECT &rect, UINT mark);
    void DrawPath(const QPainterPath &path, bool filled);

    CBitmap *m_bitmap = nullptr; // selected into a context in memory
    std::unique_ptr<CTarget> m_target;
    std::unique_ptr<QPainter> m_painter; // ends before its target does
    CState m_state;
    std::vector<CState> m_saved;
};

class CClientDC : public CDC {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CClientDC(const CWnd *window); // null: measures like the screen
};

class CWindowDC : public CDC {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CWindowDC(HWND window);
};

// Begins the painting of a window: the invalid region is the clip, and is valid from then on; erased first when asked.
class CPaintDC : public CDC {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CPaintDC(CWnd *window);
    explicit CPaintDC(HWND window);

    CRect m_paintRect; // bounds of the invalid region
};

#pragma once

#include "forms/box/box_settings.h"
#include "persist/persistent_object.h"
#include "platform/data/base/collections.h"

class CBoxPropertySheet;
class CDynamicLayout;
class CIconMenu;
class CRegister;
class CWnd;
struct CDocFormNotify;

// The room that contents are measured for, inside the frame; in units of the layout device.
struct CContentRoom {
    int width = 0;
    int height = -1;     // -1: as much as they need
    int pageSpace = 0;   // left on the page where they begin; below 0 between two
    int pageHeight = -1; // on each further page; -1: they are not cut into pages
    int pageGap = 0;     // between the room on one page and that on the next
    bool maySpanPages = false;
};

enum EDrawFlags : UINT {
    kDrawContents = 1,
    kDrawPlaceholders = 2, // never on paper
    kDrawForScreen = 4,
    kDrawForPaper = 8,
};
enum EDeviceFlags : UINT { kColourOff = 1 };

// What stays the same while a page is drawn.
struct CBoxDrawing {
    CDC *dc = nullptr;
    UINT flags = kDrawContents | kDrawForPaper;
    UINT deviceFlags = 0;        // it is these that marked-up text is drawn with
    CResolution resolution = {}; // of the page, so that the lines of all boxes are alike; 0: by the size of the box
    CRect reachable = {};        // by the printer; empty: all
};

// Before a record is printed, boxes may ask questions of their own.
struct CBoxPrompt {
    enum EFlags : UINT {
        kOwnPage = 1, // also when there is no window at all
        kSharedPage = 2,
        kForDisplay = 0x20,
        kForPrinting = 0x40,
    };
    CDC *dc;
    CRegister *reg;
    int recordNo;
    CDynamicLayout *builder; // takes the items of the box; null without a window
    UINT flags;
    CString caption;
};

// A rectangle on a form. For each record it is prepared, then placed and measured on the printer's device, then drawn
// on any device as often as needed. docs/forms.md tells how to add a kind.
class CBox : public CPersistentObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CBox *Clone() const override { return nullptr; }
    virtual char GetTypeLetter() const = 0; // box_factory.h
    virtual void SetDefaults();
    virtual CString ToText() const { return m_settings.ToText(); } // a kind puts its own list around this
    virtual BOOL FromText(const CString &text) { return m_settings.FromText(text); }
    virtual BOOL HasBorder() const { return TRUE; }

    CBoxSettings &GetSettings() { return m_settings; }
    const CBoxSettings &GetSettings() const { return m_settings; }
    const CString &GetName() const { return m_settings.m_name; }

    // --- Contents. The register may be null: templates then stay as they are, and no text style is known.
    virtual void PrepareContent(CRegister * /*reg*/, int /*recordNo*/) {}
    virtual CSize MeasureContent(CRegister *reg, const CForm &form, CDC *dc, const CContentRoom &room) = 0;
    virtual void DrawContent(const CBoxDrawing &drawing, const CRect &content, const CRect &clip) = 0;
    virtual void DrawPlaceholder(const CBoxDrawing &drawing, const CRect &target, const CRect &clip);

    // --- Questions before printing; FALSE stops it
    virtual BOOL HasOwnPromptPage() const { return FALSE; }
    virtual BOOL HasOtherRecordsPrompt() const { return FALSE; }
    virtual BOOL CreatePromptControls(const CBoxPrompt &) { return TRUE; }
    virtual BOOL ReadPromptControls(const CBoxPrompt &) { return TRUE; }

    // --- Layout (box_layout.cpp). Each step settles what the rules allow by now; TRUE when that was something.
    enum ELayoutState : UINT { kHasX = 1, kHasY = 2, kHasWidth = 4, kHasHeight = 8, kPlaced = 15 };
    enum ELayoutFlags : UINT { kNoStretching = 1 };
    virtual void ClearLayout();
    BOOL ResolveLayoutStep(CRegister *reg, const CForm &form, CDC *dc, UINT layoutFlags);
    BOOL MarkResolvable(const CForm &form);                          // without working anything out
    void MeasureInPlace(CRegister *reg, const CForm &form, CDC *dc); // once it is placed
    bool IsPlaced() const { return m_layoutState == kPlaced; }
    CRect GetPlacedRect() const { return IsPlaced() ? CRect(m_layoutOrigin, m_layoutSize) : CRect(); }

    // In units of the layout device. Pages lie one below the other, without gaps.
    UINT m_layoutState = 0;
    CPoint m_layoutOrigin;
    CSize m_layoutSize;
    CSize m_resolution;
    CRect m_frameInsets;

    // --- Drawing
    void Draw(const CBoxDrawing &drawing, const CRect &target, const CRect &clip);
    CSize ScaleSizeToDevice(CSize size) const; // from the layout to the last drawing; something stays something

    // --- The form window. A hit test leaves alone what it has nothing to say about.
    struct CHit {
        static constexpr UINT kRouteCursor = 1209; // the window asks whether the route leads to a record
        CString route, tip;
        UINT cursorId = 0;
    };
    void HitTest(CPoint point, UINT keys, CHit &hit) const; // from the top left of the box as it was last drawn
    virtual void HitTestContent(CPoint /*inContent*/, UINT /*keys*/, CHit &) const {}
    virtual void GetDesignNotifyTexts(UINT /*keys*/, CString & /*route*/, CString & /*tip*/) const {}
    virtual void AddDesignMenuItems(CIconMenu &, CWnd * /*owner*/) {}
    // TRUE when the box has dealt with it. Meanwhile it knows the notification and who got it.
    virtual BOOL OnDesignNotify1() { return FALSE; } // double click
    virtual BOOL OnDesignNotify2() { return FALSE; } // Delete
    virtual BOOL OnDesignNotify3() { return FALSE; } // button down
    virtual BOOL OnDesignNotify4() { return FALSE; } // button up
    const CDocFormNotify *m_designNotification = nullptr;
    CWnd *m_designWindow = nullptr;

    // --- Properties (forms/properties/). The form holds the box. TRUE when the box or a text style has changed.
    BOOL EditProperties(const CForm &form, CRegister &reg, int recordNo, CWnd *parent, const CString &formName);
    virtual CString GetPropertiesCaption() const { return "%s Box Properties"; }
    virtual void AddPropertyPages(CBoxPropertySheet &sheet);   // a kind adds its own behind these
    virtual BOOL ApplyPropertyPages(CBoxPropertySheet &sheet); // TRUE when something was taken over

    // --- Not used by this program
    virtual BOOL CanBeMainBox() const { return FALSE; } // what a form is about, not what goes with it
    virtual BOOL AcceptsOption(BOOL /*isOn*/) const { return FALSE; }
    virtual void UpdateTexts(const CStringArray & /*texts*/) {}

protected:
    CBox() = default;
    CBox(const CBox &other) : CPersistentObject() { CopyFrom(other); }
    CBox &operator=(const CBox &) = delete;
    void CopyFrom(const CBox &other); // settings and layout

    BOOL IsEqualBase(const CBox &other) const { return m_settings.IsEqual(other.m_settings); }
    // The other box, when it is of this kind and has the same settings; else null.
    template <class Kind> const Kind *AsEqualKind(const CPersistentObject &other) const {
        const Kind *box = DynamicDownCast<Kind>(&other);
        return box && IsEqualBase(*box) ? box : nullptr;
    }

    CBoxSettings m_settings;

    // Of the last drawing.
    CRect m_drawRect, m_drawInsets;
    CResolution m_drawResolution;

private:
    UINT FindResolvable(const CForm &form) const;
    void SetFrameInsets();
    CContentRoom GetContentRoom(const CForm &form) const;
    void StretchToContents(CRegister *reg, const CForm &form, CDC *dc);
    void KeepOnOnePage(const CForm &form);
};

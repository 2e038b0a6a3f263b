#pragma once

#include "forms/box/box.h"
#include "forms/form/form_base.h"
#include "forms/form/page_decoration.h"

#include <functional>
#include <unordered_map>

class CStaticTextBox;

// What a layout has found, in units of its device.
struct CFormLayout {
    CSize resolution;
    CSize pageSize;      // what the paper's margins leave
    CRect pageMargins;   // the room of the page border
    CSize printableSize; // inside the border
    CSize contentExtent; // the furthest right and bottom edge of any box
    int pageCount = 0;
    bool isValid = false;
};

// Where and how one page of a form is drawn.
struct CPageDrawing {
    int page = 0;
    CRect pageRect = {}; // where the size that was laid out lies on the device, at any scale
    CRect paper = {};    // the whole sheet, for a watermark that bleeds; empty: the same
    CRect clip = {};     // empty: the sheet
    UINT flags = kDrawContents | kDrawForPaper;
    UINT deviceFlags = 0;
    int printerColourBits = 24;
    CRect reachable = {};                                                  // by the printer; empty: all
    std::function<void(const CBox &box, const CRect &rect)> afterBox = {}; // rect: all of it, also beyond the page
};

// A certificate, a cover sheet, a list: boxes on pages. Four calls make a page of it:
//
//     form.SetText(text);
//     form.PrepareForRecord(&dogs, recordNo);
//     form.Layout(&dogs, &printer, {6000, 4500});
//     form.DrawPage(&anyDevice, {.pageRect = rect});
//
//   list text: "b" | the base's | page decoration | cover sheet mark | count | each box: its letter, then its text
//   "a" has no mark
class CForm : public CFormBase {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CForm() { SetDefaults(); }
    CForm(const CForm &other) : CFormBase(other) { CopyFrom(other); }
    CForm &operator=(const CForm &) = delete;
    CForm *Clone() const override { return new CForm(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override; // whatever the cover sheet marks
    void Reset() override { SetDefaults(); }
    void SetDefaults();
    void CopyFrom(const CForm &other); // all but the item id; it is not laid out
    int GetFormCategory() const override { return 0; }

    CString GetText() const override;
    BOOL SetText(const CString &text) override; // after FALSE the form is of no use

    // --- Boxes, in the order in which they are drawn
    int AddBox(std::unique_ptr<CBox> box); // the number that it is given
    const std::vector<std::unique_ptr<CBox>> &GetBoxes() const { return m_boxes; }
    int GetBoxCount() const { return int(m_boxes.size()); }
    CBox &GetBox(int index) const { return *m_boxes[index]; }
    // Null and -1 when there is none.
    CBox *FindBox(const CString &name, int *index = nullptr) const;
    CBox *FindBoxByNumber(int number, int *index = nullptr) const;
    int IndexOfBoxNumber(int number) const;
    // Of a form that has a static text named "Text".
    void SetTextBoxText(const CString &text);
    CStaticTextBox &MarkTextBox(); // its blank lines are reduced

    // --- For one record (form_prompts.cpp). Without a parent nothing is asked. FALSE: don't print it; when only
    // checking, there is nothing to ask.
    void PrepareForRecord(CRegister *reg, int recordNo);
    void PrepareWatermark(CRegister *reg, int recordNo); // enough where boxes are only placeholders
    BOOL PromptForPrinting(CDC *dc, CRegister *reg, int recordNo, CWnd *parent, const CString &caption,
                           BOOL checkOnly = FALSE);

    // --- Layout (form_layout.cpp). FALSE when the page has no room, or a box no place.
    static constexpr int kMostPages = 10000;
    BOOL Layout(CRegister *reg, CDC *dc, CSize pageSize, UINT layoutFlags = 0);
    void ClearLayout() { m_layout = {}; }
    CString SolveFormLayout(); // without a device: why the boxes can't be placed, or nothing

    // --- Drawing (form_drawing.cpp): watermark, boxes, border. A page that the boxes don't reach stays empty.
    void DrawPage(CDC *dc, const CPageDrawing &drawing);
    void DrawPageBorder(CDC *dc, const CRect &pageRect, const CRect &clip) const;
    CRect GetBoxRectOnPage(const CBox &box, int page, const CRect &pageRect) const; // where DrawPage puts it

    CPageDecoration m_pageDecoration;
    int m_coverSheetMark = 0;
    CString m_watermarkPath; // for the record that was prepared; empty: none
    CFormLayout m_layout;

    CBox *FindMainBox() const; // the tallest that can be it; null without one. Not used by this program.

private:
    // While references are followed, numbers are looked up in a map.
    void BuildBoxIndex();
    void DropBoxIndex() { m_boxIndexByNumber.clear(); }
    CBox *GetBoxOrNull(int index, int *told) const;
    bool ReadBox(const CString &item);
    bool HasAllReferencedBoxes();
    CBox *PlaceBoxes(const std::function<BOOL(CBox &)> &step); // the first that found no place
    CStaticTextBox &GetTextBox() const;

    CResolution GetDrawnResolution(const CRect &pageRect) const;
    void DrawWatermark(CDC *dc, const CPageDrawing &drawing, const CRect &paper, CRect clip) const;

    std::vector<std::unique_ptr<CBox>> m_boxes;
    int m_nextBoxNumber = 1;
    std::unordered_map<int, int> m_boxIndexByNumber;
};

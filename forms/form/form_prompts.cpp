/*
 * Prepares a form for one record and asks the user for what its boxes want to know.
 * PromptForPrinting counts the pages of questions and chooses between no window, one dialog and a
 * sheet with several pages. It gives the driver one round of boxes for each page; the driver then
 * has all controls created, runs the window and has the answers read, in that order. All rounds
 * must be added before Run.
 */
#include "forms/form/form.h"

#include "db/register.h"
#include "forms/prompts/form_prompt_windows.h"

#include <algorithm>

namespace {

using CBoxes = std::vector<CBox *>;

// The boxes that share one place for their questions.
struct CPromptRound {
    CBoxes boxes;
    CBoxPrompt prompt;

    bool Call(BOOL (CBox::*operation)(const CBoxPrompt &)) const {
        // Stops at the first box that returns FALSE; the boxes and rounds after it are not called.
        return std::ranges::all_of(boxes, [&](CBox *box) { return (box->*operation)(prompt); });
    }
};

class CPromptDriver {
public:
    CPromptDriver(const CBoxPrompt &prompt, BOOL checkOnly) : m_prompt(prompt), m_checkOnly(checkOnly) {}

    void AddRound(const CBoxes &boxes, CDynamicLayout *builder, UINT flags) {
        // Each round gets its own copy of the prompt, so its builder and flags don't reach the
        // other rounds.
        CPromptRound &round = m_rounds.emplace_back(CPromptRound{boxes, m_prompt});
        round.prompt.builder = builder;
        round.prompt.flags |= flags;
    }

    BOOL Run(CModalRunner *window) const {
        if (!CallAll(&CBox::CreatePromptControls))
            return FALSE;
        // Leaving the window means "don't print", but when only checking the result is still TRUE,
        // because there was something to ask. The answers are not read in that case.
        if (window && !window->RunModal())
            return m_checkOnly;
        return m_checkOnly || CallAll(&CBox::ReadPromptControls);
    }

private:
    bool CallAll(BOOL (CBox::*operation)(const CBoxPrompt &)) const {
        return std::ranges::all_of(m_rounds, [=](const CPromptRound &round) { return round.Call(operation); });
    }

    const CBoxPrompt m_prompt;
    const BOOL m_checkOnly;
    std::vector<CPromptRound> m_rounds;
};

} // namespace

void CForm::PrepareForRecord(CRegister *reg, int recordNo) {
    for (const auto &box : m_boxes)
        box->PrepareContent(reg, recordNo);
    PrepareWatermark(reg, recordNo);
}

void CForm::PrepareWatermark(CRegister *reg, int recordNo) {
    // Without a register a field code can't be expanded, so the path becomes empty and no
    // watermark is drawn; a fixed file needs no register.
    if (m_pageDecoration.m_watermarkFromFile)
        m_watermarkPath = m_pageDecoration.m_watermarkFile;
    else
        m_watermarkPath = reg ? reg->ExpandRecordTemplate(recordNo, m_pageDecoration.m_watermarkFieldCode) : CString();
}

BOOL CForm::PromptForPrinting(CDC *dc, CRegister *reg, int recordNo, CWnd *parent, const CString &caption,
                              BOOL checkOnly) {
    // With neither a parent nor a check, no box counts as having a page, so the case without a
    // window below is taken.
    const bool mayAsk = parent || checkOnly;
    CBoxes all, withOwnPage;
    bool hasSharedPage = false;
    for (const auto &box : m_boxes) {
        all.push_back(box.get());
        if (mayAsk && box->HasOwnPromptPage())
            withOwnPage.push_back(box.get());
        hasSharedPage |= mayAsk && box->HasOtherRecordsPrompt();
    }

    const UINT purpose = parent ? CBoxPrompt::kForPrinting : CBoxPrompt::kForDisplay;
    CPromptDriver driver({dc, reg, recordNo, nullptr, purpose, caption}, checkOnly);
    // The flag adds 0 or 1: two boxes with pages of their own and a shared page make 3.
    const std::size_t pages = withOwnPage.size() + hasSharedPage;
    if (pages == 0) {
        driver.AddRound(all, nullptr, CBoxPrompt::kOwnPage);
        // A check ends with FALSE before any box is called, as there is nothing to ask. Otherwise
        // the boxes go through both calls without a builder.
        return !checkOnly && driver.Run(nullptr);
    }
    if (pages == 1) {
        CFormPromptDlg dialog(parent);
        dialog.SetTitle("%s", caption.GetString());
        // One dialog holds everything, so a single round carries both flags.
        driver.AddRound(all, &dialog.m_layout, CBoxPrompt::kOwnPage | CBoxPrompt::kSharedPage);
        return driver.Run(&dialog);
    }
    CFormPromptSheet sheet(caption, parent, hasSharedPage ? 1 : 0);
    if (hasSharedPage)
        driver.AddRound(all, &sheet.AddPromptPage("Other Records").m_layout, CBoxPrompt::kSharedPage);
    // Here each box is alone in its round. If there is a shared page as well, the box has already
    // been added to that round, and so is called once for each flag.
    for (CBox *box : withOwnPage)
        driver.AddRound({box}, &sheet.AddPromptPage(box->GetName()).m_layout, CBoxPrompt::kOwnPage);
    return driver.Run(&sheet);
}

/*
 * Lets the user replace the program's standard words by her own. Each row of the list stands for
 * the entry of m_terms with the same index; selecting a row puts its word into the edit field, and
 * typing there updates the term and rebuilds its row at once. m_edited links the two handlers and
 * is -1 while the field is being filled by the program.
 */
#include "app/preferences/terminology_dlg.h"

#include "core/terms/terms.h"
#include "platform/window/controls/edit.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"

#include <algorithm>
#include <cctype>

namespace {

enum : int { kTerminologyDialog = 409, kList = 40600, kWord, kKeep };

// "MaleAnimalLetter" is "male dog letter".
CString SpellOut(const CString &name) {
    CString words;
    // A capital starts a new word, except at the very beginning. The casts to BYTE keep letters
    // above 127 from reaching the character functions as negative numbers.
    for (const char letter : name.View()) {
        if (std::isupper(BYTE(letter)) && !words.IsEmpty())
            words += ' ';
        words += char(std::tolower(BYTE(letter)));
    }
    words.Replace("animal", ExpandTerms("~animal~"));
    return words;
}

} // namespace

const CMessageMap CTerminologyDlg::messageMap{&CMyDialog::messageMap,
                                              {
                                                  on::Control<&CTerminologyDlg::OnSelect>(LBN_SELCHANGE, kList),
                                                  on::Control<&CTerminologyDlg::OnWordChange>(EN_CHANGE, kWord),
                                              }};

CTerminologyDlg::CTerminologyDlg() : CMyDialog(kTerminologyDialog) {}

void CTerminologyDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kList, m_list);
    DDX_Check(exchange, kKeep, m_keepWithDatabase);
}

BOOL CTerminologyDlg::OnInitDialog() {
    constexpr int kOwnWordColumn = 150;
    const BOOL result = CMyDialog::OnInitDialog();
    m_list.SetTabStops(1, &kOwnWordColumn);
    for (const CUserTerm &term : m_terms)
        m_list.AddString(GetRowText(term));
    m_list.SetCurSel(0);
    // Selecting a row from code sends no LBN_SELCHANGE, so the edit field has to be filled by a
    // direct call.
    OnSelect();
    return result;
}

CString CTerminologyDlg::GetRowText(const CUserTerm &term) const {
    constexpr int kMostLetters = 34;
    CString text = term.standard.GetLength() > kMostLetters ? term.standard.Left(kMostLetters) + "..." : term.standard;
    // The name is added only where several terms share a standard word and their rows would
    // otherwise look alike.
    if (std::ranges::count(m_terms, term.standard, &CUserTerm::standard) > 1 && term.name != term.standard)
        text += " (" + SpellOut(term.name) + ")";
    return term.word == term.standard ? text : text + "\t" + term.word;
}

void CTerminologyDlg::OnSelect() {
    const int selected = m_list.GetCurSel();
    // Setting the text below raises EN_CHANGE, and with -1 OnWordChange ignores it instead of
    // taking it for typing.
    m_edited = -1;
    if (selected >= 0)
        SetDlgItemText(kWord,
                       m_terms[selected].word == m_terms[selected].standard ? CString() : m_terms[selected].word);
    m_edited = selected;
}

void CTerminologyDlg::OnWordChange() {
    if (m_edited < 0)
        return;
    CUserTerm &term = m_terms[m_edited];
    term.word = GetDlgItem(kWord)->GetWindowText();
    term.word.Trim();
    // An emptied field means the standard word again, which OnSelect in turn shows as an empty
    // field.
    if (term.word.IsEmpty())
        term.word = term.standard;
    // Replacing the row loses the selection and may scroll the list, so both are restored.
    const int top = m_list.GetTopIndex();
    m_list.DeleteString(m_edited);
    m_list.InsertString(m_edited, GetRowText(term));
    m_list.SetCurSel(m_edited);
    m_list.SetTopIndex(top);
}

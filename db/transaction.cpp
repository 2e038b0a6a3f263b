/*
 * Opens a transaction on a document and ends it once: End takes the pointer out first, so later
 * calls, the destructor's included, do nothing.
 */
#include "db/transaction.h"

#include "db/registers_document.h"
#include "platform/data/base/exceptions.h"

#include <utility>

CTransaction::CTransaction(CRegistersDocument &document, Mode mode) : m_document(&document) {
    if (document.IsTransactionOpen())
        ThrowNotSupportedException();
    document.BeginTransaction(mode);
}

void CTransaction::End(bool commit, bool forceTrim) {
    if (CRegistersDocument *document = std::exchange(m_document, nullptr))
        document->Commit(commit, forceTrim);
}

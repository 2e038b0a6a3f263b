/*
 * Counts the locks on a document and redraws its shown list when the count returns to zero;
 * without a document it does nothing.
 */
#include "db/view_redraw_lock.h"

#include "db/engine_host.h"

CViewRedrawLock::CViewRedrawLock(CRegistersDocument *document) : m_document(document) {
    if (m_document)
        ++m_document->m_redrawLocks;
}

CViewRedrawLock::~CViewRedrawLock() {
    if (m_document && --m_document->m_redrawLocks == 0)
        g_engineHost.redrawShownList(*m_document);
}

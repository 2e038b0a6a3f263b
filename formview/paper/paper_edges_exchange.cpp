/*
 * Exchanges four edge lengths with their edits, in either direction.
 */
#include "formview/paper/paper_edges_exchange.h"

#include "db/printing/printer_paper_config.h"
#include "forms/storage/form_values.h"
#include "ui/framework/dialogs/decimal_exchange.h"

void DDX_PaperEdges(CDataExchange *exchange, const CPaperEdgeIds &ids, CPaperEdges &edges) {
    // The pairs hold references, so values read from the edits land directly in edges.
    const std::pair<int, CDecimal &> fields[] = {
        {ids.top, edges.top}, {ids.bottom, edges.bottom}, {ids.left, edges.left}, {ids.right, edges.right}};
    for (const auto &[id, length] : fields) {
        DDX_Measurement(exchange, id, length, kMustBeReadable);
        // Checked right after its own exchange, before the next edit is read.
        DDV_MeasurementRange(exchange, length, Inches(0), Inches(10));
    }
}

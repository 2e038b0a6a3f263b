#pragma once

struct CPaperEdges;
class CDataExchange;

// Four edits for the lengths at the edges of a sheet, each from 0 to 10 inches.
struct CPaperEdgeIds {
    int top, left, bottom, right;
};
void DDX_PaperEdges(CDataExchange *exchange, const CPaperEdgeIds &ids, CPaperEdges &edges);

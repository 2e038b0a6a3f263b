#pragma once

#include "platform/data/files/archive.h"

// How a block of a stored object begins: with its tag and its version. The texts tell that another block stands there,
// or that a newer program wrote it.
struct CStoredBlock {
    BYTE tag, version;
    UINT expectedText, unsupportedText;
};
// Writes the two bytes, or reads them and throws the file format error (sub-code 1 or 2); returns the stored version.
BYTE ExchangeBlockHead(CArchive &archive, const CStoredBlock &block);

// A block that holds a WORD count and the objects of an array. After a failure the array is empty.
template <class Array, class Store, class Load>
void ExchangeArrayBlock(CArchive &archive, const CStoredBlock &block, Array &array, Store store, Load load) {
    if (archive.IsLoading())
        array.DeleteAll();
    ExchangeBlockHead(archive, block);
    if (archive.IsStoring()) {
        archive << WORD(array.GetSize());
        for (int i = 0; i < array.GetSize(); ++i)
            store(archive, *array[i]);
        return;
    }
    WORD count;
    archive >> count;
    Array loaded;
    while (count-- > 0)
        loaded.Add(load(archive, FALSE));
    array = std::move(loaded);
}

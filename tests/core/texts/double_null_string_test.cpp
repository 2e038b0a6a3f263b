/*
 * Checks a text buffer that ends in two nulls, both of them counted in its size.
 */
#include "core/texts/double_null_string.h"

#include <gtest/gtest.h>

using namespace std::literals;

TEST(DoubleNullString, EndsTwiceUnlessItIsEmpty) {
    CDoubleNullString list("/p/a.jpg");
    EXPECT_EQ(std::string_view(list.GetBuffer(), list.GetSize()), "/p/a.jpg\0\0"sv);
    // The source lies inside the buffer being replaced, so its five characters must survive until
    // they are copied.
    EXPECT_EQ(list.Set(list.GetBuffer() + 3).GetSize(), 7); // a part of itself
    list.Free();
    EXPECT_EQ(list.GetSize(), 0);
    EXPECT_EQ(list.GetBuffer(), nullptr);
}

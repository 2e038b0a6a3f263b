#pragma once

#include "platform/data/base/exceptions.h"

#include <type_traits>
#include <typeinfo>

// The one cast down: `checked_cast<const CDateFieldValue &>(value)`, or the same with pointers, where null stays null.
// An object of another class throws CNotSupportedException. Naming the object's own class costs one comparison.
template <class To, class From> std::enable_if_t<std::is_reference_v<To>, To> checked_cast(From &object) {
    using Class = std::remove_reference_t<To>;
    if (typeid(object) != typeid(Class) && !dynamic_cast<Class *>(&object)) [[unlikely]]
        ThrowNotSupportedException();
    return static_cast<To>(object);
}

template <class To, class From> std::enable_if_t<std::is_pointer_v<To>, To> checked_cast(From *object) {
    return object ? &checked_cast<std::remove_pointer_t<To> &>(*object) : nullptr;
}

#pragma once

// What must be undone is undone by a destructor. A member of a window, which may die meanwhile, takes CWindowValueScope
// (platform/window/core/wnd_ref.h).

#include <type_traits>
#include <utility>

// A variable has this value until the scope ends: `const CValueScope busy(m_isBusy, true);`. Without one, it keeps its
// own, and whatever it becomes meanwhile is undone: `const CValueScope system(System());`
template <class T> class CValueScope {
public:
    explicit CValueScope(T &variable) : m_variable(variable), m_saved(variable) {}
    CValueScope(T &variable, std::type_identity_t<T> value)
        : m_variable(variable), m_saved(std::exchange(variable, std::move(value))) {}
    ~CValueScope() { m_variable = std::move(m_saved); }
    CValueScope(const CValueScope &) = delete;
    CValueScope &operator=(const CValueScope &) = delete;

private:
    T &m_variable;
    T m_saved;
};

// Runs an action when the scope ends, however it ends: `const CAtScopeEnd restore([&] { ... });`
template <class Action> class CAtScopeEnd {
public:
    explicit CAtScopeEnd(Action action) : m_action(std::move(action)) {}
    ~CAtScopeEnd() { m_action(); }
    CAtScopeEnd(const CAtScopeEnd &) = delete;
    CAtScopeEnd &operator=(const CAtScopeEnd &) = delete;

private:
    Action m_action;
};

/*
 * Hands out shared objects from a stack: Get takes the one released last, or creates one if none
 * waits, and Release puts it back. ListPool builds on this with one pool for each element type.
 */
#pragma once

// Keeps released objects and hands them out again instead of creating new ones.
template <class T>
class ObjectPool {
public:
    explicit ObjectPool(std::function<void(T&)> actionOnGet = nullptr,
                        std::function<void(T&)> actionOnRelease = nullptr)
        : m_ActionOnGet(std::move(actionOnGet)), m_ActionOnRelease(std::move(actionOnRelease)) {}

    Ref<T> Get() {
        Ref<T> element;
        if (m_Stack.empty()) {
            element = MakeRef<T>();
            ++countAll;
        } else {
            // Moves the reference out of the stack, so the pool keeps no hold on an object in use.
            element = std::move(m_Stack.back());
            m_Stack.pop_back();
        }
        if (m_ActionOnGet) m_ActionOnGet(*element);
        return element;
    }

    void Release(const Ref<T>& element) {
        if (!m_Stack.empty() && m_Stack.back() == element)
            return LogError("Internal error. Trying to destroy object that is already released to pool.");
        // Runs before the object is stored, so it waits in its reset state.
        if (m_ActionOnRelease) m_ActionOnRelease(*element);
        m_Stack.push_back(element);
    }

    int countAll = 0;
    int countInactive() const { return static_cast<int>(m_Stack.size()); }
    // With three objects created and one waiting, two are in use.
    int countActive() const { return countAll - countInactive(); }

private:
    std::vector<Ref<T>> m_Stack;
    std::function<void(T&)> m_ActionOnGet, m_ActionOnRelease;
};

// A pool of lists, which keep their memory between uses.
template <class T>
class ListPool {
public:
    static Ref<std::vector<T>> Get() { return Pool().Get(); }
    static void Release(const Ref<std::vector<T>>& list) { Pool().Release(list); }

private:
    static ObjectPool<std::vector<T>>& Pool() {
        // Clearing at release destroys the elements early and lets Get return an empty list.
        static ObjectPool<std::vector<T>> pool(nullptr, [](std::vector<T>& list) { list.clear(); });
        return pool;
    }
};

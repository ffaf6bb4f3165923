#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>

// One walk over a Sequence; see there.
template<class T>
class Walk {
public:
    struct promise_type {
        T* current = nullptr;
        std::exception_ptr error;

        Walk get_return_object() { return Walk(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        // The value stays in the suspended coroutine until the next one is asked for.
        std::suspend_always yield_value(T&& value) { return current = &value, std::suspend_always(); }
        std::suspend_always yield_value(T& value) { return current = &value, std::suspend_always(); }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    Walk(Walk&& other) noexcept : m_Search(std::exchange(other.m_Search, {})) {}
    ~Walk()
    {
        if (m_Search) m_Search.destroy();
    }

    // The next value, or none at the end.
    T* next()
    {
        m_Search.resume();
        if (m_Search.promise().error) std::rethrow_exception(m_Search.promise().error);
        return m_Search.done() ? nullptr : m_Search.promise().current;
    }

private:
    explicit Walk(std::coroutine_handle<promise_type> search) : m_Search(search) {}
    std::coroutine_handle<promise_type> m_Search;
};

// Values that are searched for while somebody walks over them. Nothing happens before the first is asked for; between
// two of them the world may change, and the search goes on in what it finds then. Every walk searches anew.
//
//     Sequence<int> Squad::alive()
//     {
//         return [this]() -> Walk<int> {
//             for (size_t i = 0; i < units.size(); ++i)
//                 if (units[i].hp > 0) co_yield units[i].id;
//         };
//     }
//
// The sequence must outlive the walk; in `for (int id : squad.alive())` it does.
template<class T>
class Sequence {
public:
    template<class Search>
    requires std::is_invocable_r_v<Walk<T>, Search> Sequence(Search search) : m_Search(std::move(search)) {}

    Walk<T> walk() const { return m_Search(); }

    class Iterator {
    public:
        explicit Iterator(Walk<T> walk) : m_Walk(std::move(walk)), m_Current(m_Walk.next()) {}
        T& operator*() const { return *m_Current; }
        Iterator& operator++()
        {
            m_Current = m_Walk.next();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return !m_Current; }

    private:
        Walk<T> m_Walk;
        T* m_Current;
    };
    Iterator begin() const { return Iterator(walk()); }
    std::default_sentinel_t end() const { return {}; }

private:
    std::function<Walk<T>()> m_Search;
};

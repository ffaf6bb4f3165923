#pragma once
#include <exception>
#include <functional>
#include <memory>
#include <optional>

// Threads for work that takes too long for a frame. Game code uses Background<T> below.
class Workers {
public:
    struct Job {
        std::function<void()> work;
        bool done = false; // changes between frames only
        bool dropped = false;
    };

    // Without threads the work is done inside poll(), so that every run of a test goes the same way.
    explicit Workers(int threads);
    ~Workers();

    // The newest one; null if none exists.
    static Workers* current();

    std::shared_ptr<Job> start(std::function<void()> work);
    void drop(Job& job);
    // Once per frame: what has been finished is done from now on.
    void poll();
    // Whether the next poll will find something; any time.
    bool hasFinished() const;

private:
    struct Pool;
    std::unique_ptr<Pool> m_Pool;
    Workers* m_Former;
};

// Reads, unpacks or decodes something beside the frames. The work touches only what it brings along; its result is
// there when done() says so, never in the middle of a frame. Dropping it skips the work or forgets the result.
//
//     m_Decoding = Background<Image>([bytes] { return decode(bytes); });
template<class T>
class Background {
public:
    Background() = default;
    template<class Work>
    explicit Background(Work work) : m_Result(std::make_shared<Result>())
    {
        m_Job = Workers::current()->start([result = m_Result, work = std::move(work)]() mutable {
            try {
                result->value.emplace(work());
            } catch (...) {
                result->error = std::current_exception();
            }
        });
    }
    Background(Background&&) = default;
    Background& operator=(Background&& other)
    {
        drop();
        m_Result = std::move(other.m_Result);
        m_Job = std::move(other.m_Job);
        return *this;
    }
    ~Background() { drop(); }

    explicit operator bool() const { return m_Job != nullptr; }
    bool done() const { return !m_Job || m_Job->done; }

    // Only when done. Throws what the work threw.
    T& result()
    {
        if (m_Result->error) std::rethrow_exception(m_Result->error);
        return *m_Result->value;
    }

private:
    struct Result {
        std::optional<T> value;
        std::exception_ptr error;
    };

    void drop()
    {
        if (m_Job && !m_Job->done && Workers::current()) Workers::current()->drop(*m_Job);
        m_Job = nullptr;
    }

    std::shared_ptr<Result> m_Result;
    std::shared_ptr<Workers::Job> m_Job;
};

/*
 * Carries out jobs beside the frames and reports them at a fixed moment. A job passes from start()
 * through the waiting queue to a thread, then through the finished list to poll(), which alone
 * marks it done. One mutex guards both lists and the dropped flag. Without threads, poll() takes
 * the waiting jobs and does them itself.
 */
#include "engine/device/background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

using JobPointer = std::shared_ptr<Workers::Job>;

struct Workers::Pool {
    std::mutex mutex;
    std::condition_variable wakeup;
    std::deque<JobPointer> waiting;
    std::vector<JobPointer> finished;
    bool isEnding = false;
    std::vector<std::thread> threads;

    void run();
};

static Workers* s_Workers = nullptr;

Workers* Workers::current() { return s_Workers; }

Workers::Workers(int threads) : m_Pool(std::make_unique<Pool>()), m_Former(s_Workers)
{
    s_Workers = this;
    while (threads-- > 0) m_Pool->threads.emplace_back([this] { m_Pool->run(); });
}

Workers::~Workers()
{
    {
        std::lock_guard lock(m_Pool->mutex);
        // Set under the lock, so that a thread about to sleep cannot miss it and leave join()
        // waiting forever.
        m_Pool->isEnding = true;
    }
    m_Pool->wakeup.notify_all();
    for (std::thread& thread : m_Pool->threads) thread.join();
    s_Workers = m_Former;
}

JobPointer Workers::start(std::function<void()> work)
{
    auto job = std::make_shared<Job>(Job{std::move(work)});
    {
        std::lock_guard lock(m_Pool->mutex);
        m_Pool->waiting.push_back(job);
    }
    m_Pool->wakeup.notify_one();
    return job;
}

void Workers::drop(Job& job)
{
    std::lock_guard lock(m_Pool->mutex);
    job.dropped = true;
}

bool Workers::hasFinished() const
{
    std::lock_guard lock(m_Pool->mutex);
    return !m_Pool->finished.empty();
}

void Workers::poll()
{
    const bool worksHere = m_Pool->threads.empty();
    std::deque<JobPointer> jobs;
    {
        std::lock_guard lock(m_Pool->mutex);
        jobs.assign(m_Pool->finished.begin(), m_Pool->finished.end());
        m_Pool->finished.clear();
        // Only threads fill the finished list, so it is empty here and the swap loses nothing.
        // What a job starts meanwhile waits for the next poll.
        if (worksHere) jobs.swap(m_Pool->waiting);
    }
    for (const JobPointer& job : jobs) {
        if (worksHere && !job->dropped) job->work();
        job->done = true;
        job->work = nullptr; // what it brought along ends on the game thread
    }
}

void Workers::Pool::run()
{
    std::unique_lock lock(mutex);
    while (true) {
        wakeup.wait(lock, [this] { return isEnding || !waiting.empty(); });
        // Checked before the queue: jobs still waiting at the end are never done.
        if (isEnding) return;

        const JobPointer job = std::move(waiting.front());
        waiting.pop_front();
        if (!job->dropped) {
            lock.unlock();
            // Must not throw: an exception that leaves a thread ends the program. Background
            // catches them inside the work.
            job->work();
            lock.lock();
        }
        // Dropped jobs come here too, so that poll() releases what they hold.
        finished.push_back(job);
    }
}

/*
 * Carries requests with libcurl on a thread of its own while the game thread only leaves orders
 * and picks up results. Starting or cancelling puts an entry into a list under the mutex and wakes
 * the thread, which takes both lists over, drives all handles together and stores news for the
 * next poll. The map of running jobs belongs to the thread alone until it has been joined. Lasting
 * connections go to a separate RealLines.
 */
#include "engine/net/address.h"
#include "engine/net/real_lines.h"
#include "engine/net/transport.h"

#include <atomic>
#include <curl/curl.h>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace {

// A sixth redirect in a row makes the transfer fail.
constexpr long REDIRECTS = 5;

// One request on its way through curl. It is held by pointer and never moves, because curl keeps
// raw addresses of the job, its error buffer and its form.
struct Job {
    int number;
    Request request;
    // Curl does not copy the POST fields, so this text has to live unchanged as long as the
    // handle.
    std::string form;
    std::string body;
    size_t received = 0;
    char errorText[CURL_ERROR_SIZE] = "";
    CURL* easy = nullptr;
    class RealTransport* owner = nullptr;

    // The handle must have left the multi handle before this. It is still null for a job that the
    // thread never took over, which curl accepts.
    ~Job() { curl_easy_cleanup(easy); }
};

class RealTransport : public Transport {
public:
    RealTransport();
    ~RealTransport() override;

    void start(int number, const Request& request) override;
    void cancel(int number) override;
    std::vector<News> poll() override;
    std::unique_ptr<Line> connect(const std::string& address) override;

private:
    void run();
    void prepare(Job& job);
    void report(News news);
    static size_t receive(char* bytes, size_t one, size_t count, void* job);

    CURLM* m_Multi;
    std::map<int, std::unique_ptr<Job>> m_Jobs; // only the thread uses them

    std::mutex m_Mutex; // for what both threads use
    std::vector<std::unique_ptr<Job>> m_Started;
    std::vector<int> m_Cancelled;
    std::map<int, News> m_News;

    // Written by the game thread and read by the loop without the mutex, hence atomic.
    std::atomic<bool> m_Ending = false;
    std::thread m_Thread;

    std::unique_ptr<RealLines> m_Lines; // made for the first one
};

RealTransport::RealTransport()
{
    // Static, so that curl's global set-up runs once in the process, however many transports are
    // made.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    m_Multi = curl_multi_init();
    if (ready != CURLE_OK || !m_Multi) throw std::runtime_error("the network library does not start");
    m_Thread = std::thread([this] { run(); });
}

RealTransport::~RealTransport()
{
    // Set before the wake-up: the other way round the thread could wake, still see false and sleep
    // again for up to a second.
    m_Ending = true;
    curl_multi_wakeup(m_Multi);
    m_Thread.join();
    // After the join this thread may touch the jobs. Handles leave the multi handle first, then
    // they are freed, and the multi handle goes last.
    for (const auto& [number, job] : m_Jobs) curl_multi_remove_handle(m_Multi, job->easy);
    m_Jobs.clear();
    curl_multi_cleanup(m_Multi);
}

void RealTransport::start(int number, const Request& request)
{
    // Filled before the lock is taken, so that the mutex is held only for the push.
    auto job = std::make_unique<Job>();
    job->number = number;
    job->request = request;
    job->owner = this;
    {
        std::lock_guard lock(m_Mutex);
        m_Started.push_back(std::move(job));
    }
    curl_multi_wakeup(m_Multi);
}

void RealTransport::cancel(int number)
{
    {
        std::lock_guard lock(m_Mutex);
        m_Cancelled.push_back(number);
        // Also drops news that has arrived but was not polled yet.
        m_News.erase(number);
    }
    curl_multi_wakeup(m_Multi);
}

std::vector<Transport::News> RealTransport::poll()
{
    // Swapping keeps the lock short; the news is moved out afterwards, in ascending order of
    // request number.
    std::map<int, News> arrived;
    {
        std::lock_guard lock(m_Mutex);
        arrived.swap(m_News);
    }
    std::vector<News> news;
    for (auto& [number, one] : arrived) news.push_back(std::move(one));
    return news;
}

std::unique_ptr<Line> RealTransport::connect(const std::string& address)
{
    if (!m_Lines) m_Lines = std::make_unique<RealLines>();
    return m_Lines->connect(address);
}

void RealTransport::run()
{
    while (!m_Ending) {
        std::vector<std::unique_ptr<Job>> started;
        std::vector<int> cancelled;
        {
            std::lock_guard lock(m_Mutex);
            started.swap(m_Started);
            cancelled.swap(m_Cancelled);
        }
        // Started jobs come before cancelled ones, so a request that was started and cancelled
        // between two rounds is found below and removed.
        for (auto& job : started) {
            prepare(*job);
            curl_multi_add_handle(m_Multi, job->easy);
            m_Jobs[job->number] = std::move(job);
        }
        for (const int number : cancelled) {
            const auto found = m_Jobs.find(number);
            // The job may have finished before the cancellation got here.
            if (found == m_Jobs.end()) continue;
            curl_multi_remove_handle(m_Multi, found->second->easy);
            m_Jobs.erase(found);
        }

        int running;
        curl_multi_perform(m_Multi, &running);

        int left;
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Result and status are read before the handle is removed, since removing it
            // invalidates the message.
            const CURLcode result = message->data.result;
            Job* job;
            long status = 0;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &job);
            curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
            curl_multi_remove_handle(m_Multi, job->easy);

            std::string error;
            // Curl fills the buffer only when it has details; otherwise its general text for the
            // code serves.
            if (result != CURLE_OK) error = job->errorText[0] ? job->errorText : curl_easy_strerror(result);
            // The final size is known now, so the bytes received stand for the expected size too.
            report(
                {job->number, job->received, job->received, true, int(status), std::move(error), std::move(job->body)});
            m_Jobs.erase(job->number);
        }

        constexpr int LONGEST_SLEEP = 1000; // milliseconds; whatever matters wakes the thread
        // A wake-up sent while the thread was busy above makes this return at once, so no new
        // order waits for the timeout.
        curl_multi_poll(m_Multi, nullptr, 0, LONGEST_SLEEP, nullptr);
    }
}

// Sets up the handle on the network thread. The options point into the job, which therefore has to
// be at its final address already.
void RealTransport::prepare(Job& job)
{
    const Request& request = job.request;
    CURL* easy = job.easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, request.localFile ? "http,https,file" : "http,https");
    // A server can never redirect to a local file, even when the request itself may name one.
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, REDIRECTS);
    curl_easy_setopt(easy, CURLOPT_PROXY, "");
    // Keeps curl from using signals, which do not go together with several threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // a cancelled name look-up must not hold up the others
    curl_easy_setopt(easy, CURLOPT_BUFFERSIZE, 256L * 1024);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, job.errorText);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, &job);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &job);
    if (!request.post) return;

    // Joins the fields as in "a=1&b=2", with keys and values escaped so that a '&' inside one does
    // not split it.
    for (const auto& [key, value] : request.form) {
        if (!job.form.empty()) job.form += '&';
        job.form += escapeForm(key) + '=' + escapeForm(value);
    }
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(job.form.size()));
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, job.form.c_str());
}

// Curl calls this on the network thread for each piece of the body, inside curl_multi_perform. The
// unnamed size is always 1, so count is the number of bytes.
size_t RealTransport::receive(char* bytes, size_t, size_t count, void* where)
{
    Job& job = *static_cast<Job*>(where);
    curl_off_t expected = 0;
    curl_easy_getinfo(job.easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
    job.received += count;
    // Curl gives -1 for an unknown length, which becomes 0 here.
    job.owner->report(
        {.number = job.number, .received = job.received, .expected = size_t(std::max<curl_off_t>(expected, 0))});
    // With a limit of 100, a total of 100 passes and 101 ends the transfer; the piece that went
    // over is not added to the body.
    if (job.received > job.request.sizeLimit) return CURL_WRITEFUNC_ERROR; // the network sees it and tells the reason

    job.body.append(bytes, count);
    return count;
}

void RealTransport::report(News news)
{
    std::lock_guard lock(m_Mutex);
    // Later news replaces older news of the same request. Nothing is lost, as the byte counts are
    // running totals and the body comes with the last one.
    m_News[news.number] = std::move(news);
}

}

std::unique_ptr<Transport> makeRealTransport() { return std::make_unique<RealTransport>(); }

#include "engine/render/picture_load.h"

#include <condition_variable>
#include <mutex>
#include <thread>

struct PictureLoad::State {
    std::string file;
    // Written by the decoder until it has put the state into its list of finished ones.
    Image image;
    std::string reason;
    // For the game thread.
    bool done = false;
    std::string error;
    Ref<Texture> texture;
};

// One thread that decodes picture after picture.
class PictureLoad::Decoder {
public:
    static Decoder& only()
    {
        static Decoder decoder;
        return decoder;
    }

    ~Decoder()
    {
        {
            std::lock_guard lock(m_mutex);
            m_ends = true;
        }
        m_wake.notify_one();
        if (m_thread.joinable()) m_thread.join();
    }

    void add(std::shared_ptr<State> picture)
    {
        if (!m_thread.joinable()) m_thread = std::thread([this] { run(); });
        std::lock_guard lock(m_mutex);
        m_waiting.push_back(std::move(picture));
        m_wake.notify_one();
    }

    std::vector<std::shared_ptr<State>> takeFinished()
    {
        std::lock_guard lock(m_mutex);
        return std::exchange(m_finished, {});
    }

private:
    void run()
    {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_wake.wait(lock, [this] { return m_ends || !m_waiting.empty(); });
            if (m_ends) return;
            std::shared_ptr<State> picture = std::move(m_waiting.front());
            m_waiting.pop_front();
            lock.unlock();
            // Nobody else holds it: it was dropped meanwhile.
            if (picture.use_count() > 1) picture->image = readPicture(picture->file, &picture->reason);
            lock.lock();
            m_finished.push_back(std::move(picture));
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_wake;
    std::deque<std::shared_ptr<State>> m_waiting;
    std::vector<std::shared_ptr<State>> m_finished;
    bool m_ends = false;
    std::thread m_thread;
};

PictureLoad::PictureLoad(std::string file) : m_state(std::make_shared<State>())
{
    m_state->file = std::move(file);
    Decoder::only().add(m_state);
}

bool PictureLoad::done() const
{
    return !m_state || m_state->done;
}

const std::string& PictureLoad::error() const
{
    static const std::string NONE;
    return m_state ? m_state->error : NONE;
}

Ref<Texture> PictureLoad::texture() const
{
    return m_state ? m_state->texture : nullptr;
}

void PictureLoad::poll()
{
    for (const std::shared_ptr<State>& picture : Decoder::only().takeFinished()) {
        picture->file = {};
        picture->error = picture->reason;
        if (!picture->image.empty()) picture->texture = makeAsset<Texture>(std::move(picture->image));
        picture->done = true;
    }
}

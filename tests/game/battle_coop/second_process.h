#pragma once
#include <gtest/gtest.h>

#include <cstdio>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

// Runs a test in two processes, since a process can hold only one game. Both run the same code: `isFirst` tells them
// apart, `meet` makes them wait for each other, and both read and write the same notes. A failure in the second process
// fails the test. It must come before the game in the list of bases.
template<class Notes>
class SecondProcess {
protected:
    SecondProcess()
    {
        static_assert(std::is_trivially_destructible_v<Notes>,
                      "Both processes see the same bytes, and nothing that these point to");
        void* shared = mmap(nullptr, sizeof(Notes), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        int ends[2];
        if (shared == MAP_FAILED || socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0)
            throw std::runtime_error("no second process");
        notes = new (shared) Notes;
        std::fflush(nullptr);
        m_Second = fork();
        if (m_Second < 0) throw std::runtime_error("no second process");
        if (!isFirst()) setenv("TMPDIR", testing::TempDir().c_str(), true); // it may end without tidying up
        m_Line = ends[isFirst() ? 0 : 1];
        close(ends[isFirst() ? 1 : 0]);
    }
    SecondProcess(const SecondProcess&) = delete;
    ~SecondProcess()
    {
        close(m_Line);
        if (!isFirst()) end();
        int status = 0;
        waitpid(m_Second, &status, 0);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "The second process failed";
        munmap(notes, sizeof(Notes));
    }

    bool isFirst() const { return m_Second != 0; }
    // Waits until the other process gets here, too. When the second one has ended, the first one continues alone; when
    // the first one has ended, the second one ends, too.
    void meet()
    {
        char token = 0;
        const bool isThere = send(m_Line, &token, 1, MSG_NOSIGNAL) == 1 && recv(m_Line, &token, 1, 0) == 1;
        if (!isThere && !isFirst()) end();
    }

    // Ends the second process at once, as if its device had lost power.
    [[noreturn]] static void end()
    {
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure());
    }

    Notes* notes;

private:
    pid_t m_Second;
    int m_Line;
};

#pragma once
#include <gtest/gtest.h>

#include <cstdio>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

// Lets a test go on in two processes, since a process holds one game only. Both run the same lines: `isFirst` tells
// which is which, `meet` lets neither get ahead of the other, and both read and write the same notes. What fails in the
// second one fails the test. It must come before the game in the list of bases.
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
    // Waits until the other one comes here, too. Once it is gone the first one goes on alone; without the first one the
    // second one ends.
    void meet()
    {
        char token = 0;
        const bool isThere = send(m_Line, &token, 1, MSG_NOSIGNAL) == 1 && recv(m_Line, &token, 1, 0) == 1;
        if (!isThere && !isFirst()) end();
    }

    // The second one is gone in this very moment, as if its device had lost its power.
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

#pragma once
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <netinet/in.h>
#include <poll.h>
#include <stdexcept>
#include <string>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

// The servers as players start them, as a process of their own. They end with the test, however that ends.
class ServerProgram {
public:
    // Below those that the system gives to others by itself.
    static int freePort()
    {
        for (int port = 12000 + getpid() % 10000;; ++port) {
            const int door = socket(AF_INET, SOCK_STREAM, 0);
            const sockaddr_in place{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
            const bool isFree = ::bind(door, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
            close(door);
            if (isFree) return port;
        }
    }

    ServerProgram(int port, const std::string& dataHome)
    {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
        std::vector<std::string> arguments{"/usr/bin/env", "XDG_DATA_HOME=" + dataHome, program};
        for (const std::string& setting :
             {"frontend_host=127.0.0.1:" + std::to_string(port), std::string("language=ENG"),
              std::string("room_port=0"), std::string("room_action_port=0"), std::string("talk_port=0")})
            arguments.push_back("--set"), arguments.push_back(setting);
        std::vector<char*> pointers;
        for (std::string& argument : arguments) pointers.push_back(argument.data());
        pointers.push_back(nullptr);
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
        m_Told = ends[0];
        const pid_t test = getpid();
        m_Process = fork();
        if (m_Process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            if (getppid() != test) _exit(1); // it has ended before that
            dup2(ends[1], STDOUT_FILENO);
            execv(pointers[0], pointers.data());
            _exit(1);
        }
        close(ends[1]);
        if (m_Process < 0) throw std::runtime_error("no process");
    }
    ServerProgram(const ServerProgram&) = delete;
    ~ServerProgram()
    {
        kill();
        close(m_Told);
    }

    // Waits until it prints its address. False when it has ended instead, or needs more than so many milliseconds.
    bool opens(int milliseconds = 60'000)
    {
        pollfd told{.fd = m_Told, .events = POLLIN, .revents = 0};
        char line[100];
        const ssize_t size = ::poll(&told, 1, milliseconds) == 1 ? read(m_Told, line, sizeof line) : 0;
        address.assign(line, size_t(std::max<ssize_t>(size, 0)));
        return !address.empty();
    }
    bool hasEnded()
    {
        if (m_Process > 0 && waitpid(m_Process, nullptr, WNOHANG) == m_Process) m_Process = 0;
        return m_Process == 0;
    }
    void kill()
    {
        if (hasEnded()) return;
        ::kill(m_Process, SIGKILL);
        waitpid(m_Process, nullptr, 0);
        m_Process = 0;
    }

    std::string address; // as it was printed

private:
    pid_t m_Process;
    int m_Told;
};

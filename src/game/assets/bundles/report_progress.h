#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>

// The progress of the downloads of a loading screen. Each bundle counts once, however many loads need it. The numbers
// are always up to date.
class ReportProgressResult {
public:
    struct Reporter {
        std::function<int64_t()> progress; // bytes done
        std::function<int64_t()> fileSize; // bytes expected
    };

    // False when the bundle is there already.
    bool Add(const std::string& bundleName, Reporter reporter)
    {
        return m_Reporters.emplace(bundleName, std::move(reporter)).second;
    }
    bool Contains(const std::string& bundleName) const { return m_Reporters.contains(bundleName); }
    void UnionWith(const ReportProgressResult& other)
    {
        m_Reporters.insert(other.m_Reporters.begin(), other.m_Reporters.end());
    }
    void Clear() { m_Reporters.clear(); }

    int64_t totalProgress() const;
    int64_t totalFileSize() const;
    int fileCount() const { return int(m_Reporters.size()); }
    int fileFinishedCount() const;
    float progressRate() const { return calcProgressRate(totalProgress(), totalFileSize()); }
    // 0 to 1; 1 also when nothing is expected.
    static float calcProgressRate(int64_t totalProgress, int64_t totalFileSize);

private:
    std::map<std::string, Reporter> m_Reporters; // by bundle
};

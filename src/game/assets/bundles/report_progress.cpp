/*
 * Asks the reporters anew at each call and stores no totals, so the sums follow the running
 * downloads.
 */
#include "game/assets/bundles/report_progress.h"

#include <algorithm>

int64_t ReportProgressResult::totalProgress() const
{
    int64_t total = 0;
    for (const auto& [bundle, reporter] : m_Reporters) total += reporter.progress();
    return total;
}

int64_t ReportProgressResult::totalFileSize() const
{
    int64_t total = 0;
    for (const auto& [bundle, reporter] : m_Reporters) total += reporter.fileSize();
    return total;
}

int ReportProgressResult::fileFinishedCount() const
{
    const auto isFinished = [](const auto& entry) { return entry.second.progress() >= entry.second.fileSize(); };
    return int(std::count_if(m_Reporters.begin(), m_Reporters.end(), isFinished));
}

float ReportProgressResult::calcProgressRate(int64_t totalProgress, int64_t totalFileSize)
{
    // 50 of 200 bytes give 0.25. With 0 of 0 the comparison already yields 1, so there is no
    // division by zero.
    return totalProgress >= totalFileSize ? 1 : float(totalProgress) / float(totalFileSize);
}

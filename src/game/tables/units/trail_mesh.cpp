/*
 * Leaves timed copies of a renderer behind and recycles them. Each frame may take one sample and
 * then trims the queue from its oldest end. Expired copies go to a cache that later samples draw
 * from, so a new scene object is made only while the cache is empty. clearSamples hides the live
 * copies for reuse, while destruction removes both queues.
 */
#include "game/tables/units/trail_mesh.h"

#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/time/clocks.h"
#include "game/tables/units/trail_mesh_sample.h"

DESCRIBE(TrailMesh)
{
    FIELDS(sampleSize, sampleIntervalTime, fadeOutTime, isTakingSample, sampleCustomization);
    OPTIONAL_FIELDS(trailSamplePrefab, sourceRenderer);
}

DESCRIBE(TrailMesh::SampleCustomization) { FIELDS(customizeColor, startColor, endColor); }

void TrailMesh::created() { sampleSize = std::max(sampleSize, 1); }

void TrailMesh::frame()
{
    if (canTakeSample()) takeSample();
    trim();
}

bool TrailMesh::canTakeSample() const
{
    // A full queue takes no more until trim frees a place. With the defaults, copies 0.08 s apart
    // that last 0.5 s need about 7 places.
    if (!isTakingSample || int(sampleQueue.size()) >= sampleSize || clocks().step() == 0) return false;
    if (clocks().game() - previousSampleTime < double(sampleIntervalTime)) return false;
    return trailSamplePrefab && sourceRenderer && sourceRenderer->isActiveAndEnabled() && sourceRenderer->isVisible();
}

void TrailMesh::takeSample()
{
    const bool isNew = sampleQueueCache.empty();
    const Ref<TrailMeshSample> sample =
        isNew ? Ref<TrailMeshSample>(&SceneObject::copy(*trailSamplePrefab)) : sampleQueueCache.back();
    if (!isNew) sampleQueueCache.pop_back();
    // Noted before the null check, so a cached copy that no longer exists still uses up the
    // interval.
    previousSampleTime = clocks().game();
    if (!sample) return;
    sample->fadeOutTime = fadeOutTime;
    sample->copy(*sourceRenderer);
    if (sampleCustomization.customizeColor && !sample->materialColorEndProperty.empty()) {
        sample->materialColorEndProperty.front().startValue = sampleCustomization.startColor;
        sample->materialColorEndProperty.front().endValue = sampleCustomization.endColor;
    }
    // Comes after the copying so that the old picture is not shown. It also sets the age back to
    // 0; otherwise the trim of this same frame would take the copy away again.
    if (!isNew) sample->onLeaveCache();
    sampleQueue.push_back(sample);
}

void TrailMesh::trim()
{
    while (!sampleQueue.empty()) {
        const Ref<TrailMeshSample> oldest = sampleQueue.front();
        // The queue is in order of age, so the first copy still fading means that all behind it
        // are too.
        if (oldest && oldest->age() < fadeOutTime) return;
        sampleQueue.pop_front();
        if (!oldest) continue;
        if (int(sampleQueueCache.size()) >= sampleSize) {
            oldest->object().destroy();
            continue;
        }
        oldest->onEnterCache();
        sampleQueueCache.push_back(oldest);
    }
}

void TrailMesh::clearSamples()
{
    for (const Ref<TrailMeshSample>& sample : std::exchange(sampleQueue, {})) {
        if (!sample) continue;
        sample->onEnterCache();
        sampleQueueCache.push_back(sample);
    }
}

void TrailMesh::drop(Samples& samples)
{
    for (const Ref<TrailMeshSample>& sample : std::exchange(samples, {}))
        if (sample) sample->object().destroy();
}

void TrailMesh::clearCache() { drop(sampleQueueCache); }

void TrailMesh::destroyed()
{
    drop(sampleQueue);
    clearCache();
}

/*
 * Works out which colliders touch in this step and tells the components on both sides what began,
 * goes on or ended. update() first collects the new pairs, from the passings of fast bodies and
 * from a search around each carried collider, then compares them with those of the step before.
 * Handlers run only after all pairs are found, so what they change doesn't disturb the search.
 * Each pair remembers which sides were told, so that only those hear of the rest.
 */
#include "engine/physics/contact_tracker.h"

#include "engine/object/layers.h"
#include "engine/object/notify.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/collider_list.h"
#include "engine/physics/contact.h"

#include <algorithm>

// Solid things stop a little before each other; up to this distance they count as touching.
static constexpr float SOLID_GAP = 0.04f;

bool ContactTracker::touch(const Collider& mover, const Collider& other, float gap)
{
    // Uses the boxes and shapes of the last update, so the list must be up to date.
    Box region = mover.lastBounds();
    region.extents += gap;
    m_Pieces.clear();
    m_OtherPieces.clear();
    other.collectPieces(region, m_OtherPieces);
    // The other side is asked first: a mesh without triangles nearby ends the test before any
    // distance is measured.
    if (m_OtherPieces.empty()) return false;
    mover.collectPieces(region, m_Pieces);
    for (const Convex& piece : m_Pieces)
        for (const Convex& otherPiece : m_OtherPieces)
            if (gapBetween(piece, otherPiece).distance <= gap) return true;
    return false;
}

void ContactTracker::addPair(Collider& one, Collider& other)
{
    // The elder always comes first, so a pair has the same key in each step, whoever found it.
    bool isInOrder = one.isElderThan(other);
    Pair pair{isInOrder ? &one : &other, isInOrder ? &other : &one, !one.isTrigger() && !other.isTrigger()};
    m_Pairs.push_back(std::move(pair));
}

// Which of two moving colliders reports the pair: the fast one, whose path gives the order, else the older.
static bool findsFirst(const Collider& mover, const Collider& other)
{
    // A carrier without a body, such as a character controller, counts as slow.
    bool isFast = mover.body() && mover.body()->wasFast(), isOtherFast = other.body() && other.body()->wasFast();
    return isFast == isOtherFast ? mover.isElderThan(other) : isFast;
}

void ContactTracker::findPairs(ColliderList& colliders, const std::vector<Passing>& passings)
{
    colliders.update();
    auto passed = passings.begin();
    for (size_t i = 0; i < colliders.all().size(); ++i) {
        Collider& mover = *colliders.all()[i];
        if (!mover.carrier() || mover.isMarked()) continue;
        auto firstPassed = passed;
        // The cursor only moves forward, so passings must be grouped by mover, in the order of the
        // list. They are added before the search below to keep the order of the path.
        for (; passed != passings.end() && passed->mover == &mover; ++passed) addPair(mover, *passed->other);

        Box region = mover.lastBounds();
        region.extents += SOLID_GAP;
        colliders.collect(region, m_Near);
        LayerMask met = layersMetBy(mover.object().layer());
        for (Collider* other : m_Near) {
            if (!mover.meets(*other, met)) continue;
            // Scenery never searches, so the moving side reports it. Of two carried colliders just
            // one may, or the pair would be there twice.
            if (other->carrier() && !findsFirst(mover, *other)) continue;
            // Already added as a passing of this mover.
            if (std::any_of(firstPassed, passed, [&](const Passing& passing) { return passing.other == other; }))
                continue;
            // Triggers stop nobody, so they need a real touch; solid pairs get the gap.
            if (touch(mover, *other, mover.isTrigger() || other->isTrigger() ? 0 : SOLID_GAP)) addPair(mover, *other);
        }
    }
}

template<class Notice>
uint8_t ContactTracker::tell(const Pair& pair, int sides, const char* name, bool alsoInactive, Notice notice)
{
    auto isThere = [&](const Ref<Collider>& side) {
        return side && !side->isMarked() && (alsoInactive || side->isActiveAndEnabled());
    };
    auto goesOn = [&] { return isThere(pair.one) && isThere(pair.other); };
    uint8_t told = 0;
    for (uint8_t side : {1, 2}) {
        // Asked again for the second side, since handlers of the first may have hidden or
        // destroyed either collider.
        if (!goesOn()) break;
        if (!(sides & side)) continue;
        // Noted before the handlers run: even if one of them disables the collider, this side will
        // hear of the end.
        told |= side;
        Collider &own = side == 1 ? *pair.one : *pair.other, &other = side == 1 ? *pair.other : *pair.one;
        Contact contact{own, other, pair.isSolid};
        auto call = [&](IContactHandler& handler) { (handler.*notice)(contact); };
        SceneObject* carrier = own.body() ? &own.body()->object() : nullptr;
        notify<IContactHandler>(own.object(), name, call, goesOn);
        // The body's object is told as well, but not twice when the collider sits on that very
        // object.
        if (carrier && carrier != &own.object()) notify<IContactHandler>(*carrier, name, call, goesOn);
    }
    return told;
}

void ContactTracker::update(ColliderList& colliders, const std::vector<Passing>& passings)
{
    m_Before.swap(m_Pairs);
    m_Pairs.clear();
    findPairs(colliders, passings);

    std::vector<std::pair<uint64_t, uint8_t>> before;
    std::vector<uint64_t> now;
    // Pairs of which no side was told are left out: nobody needs to hear of their end, and they
    // can still begin.
    for (const Pair& pair : m_Before)
        if (pair.told) before.emplace_back(pair.key(), pair.told);
    for (const Pair& pair : m_Pairs) now.push_back(pair.key());
    std::sort(before.begin(), before.end());
    std::sort(now.begin(), now.end());

    // Inactive sides are included here, as being hidden is one way for a contact to end.
    for (const Pair& pair : m_Before)
        if (pair.told && !std::binary_search(now.begin(), now.end(), pair.key()))
            tell(pair, pair.told, "contactEnded", true, &IContactHandler::contactEnded);
    for (Pair& pair : m_Pairs) {
        // The told bits in this list are never 0, so a search for the key with 0 lands right at
        // its entry.
        auto known = std::lower_bound(before.begin(), before.end(), std::pair(pair.key(), uint8_t(0)));
        if (known != before.end() && known->first == pair.key()) pair.told = known->second;
        // If only side 1 was told before, told is 1 and the inverted bits leave side 2 to be told
        // now.
        if (pair.told != 3) pair.told |= tell(pair, ~pair.told, "contactBegan", false, &IContactHandler::contactBegan);
    }
    for (const Pair& pair : m_Pairs)
        if (pair.told) tell(pair, pair.told, "contactGoesOn", false, &IContactHandler::contactGoesOn);
}

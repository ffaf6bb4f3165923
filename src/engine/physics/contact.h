#pragma once
class Collider;
class CharacterController;

// Two colliders that touch, seen from one side.
struct Contact {
    Collider& own;
    Collider& other;
    bool isSolid; // neither of them is a trigger
};

// Implemented by components that want to know what touches their object, or a collider that their object's body
// carries. Disabled ones are told, too. Every pair of colliders counts for itself.
class IContactHandler {
public:
    virtual ~IContactHandler() = default;
    virtual void contactBegan(const Contact&) {}
    // In each fixed step while they touch, the first one included.
    virtual void contactGoesOn(const Contact&) {}
    // Also when one side was hidden, moved away or put on another layer, but not when one was destroyed.
    virtual void contactEnded(const Contact&) {}
};

// Implemented by components beside a character controller that want to know what it runs into or stands on: each solid
// collider once for each move, before the move returns.
class IMoveHandler {
public:
    virtual ~IMoveHandler() = default;
    virtual void moveTouched(CharacterController& controller, Collider& other) = 0;
};

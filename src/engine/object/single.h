#pragma once
#include "engine/device/device.h"
#include "engine/object/world.h"

// Lets the clean restart forget all managers at once, so that accessors make them anew.
class Singles {
public:
    static void forgetAll();

protected:
    static void add(void (*forget)());
};

// The one instance of a manager or a screen that others reach through its class:
//
//     void created() override { if (!Single<GuildManager>::claim(this)) return; ... }
//     void destroyed() override { Single<GuildManager>::release(this); }
template<class T>
class Single : Singles {
public:
    // With another live instance the newcomer's object is marked for destruction and the answer is false.
    static bool claim(T* newcomer)
    {
        if (T* present = live(); present && present != newcomer) {
            newcomer->object().destroy();
            return false;
        }
        registered();
        s_Live = newcomer;
        s_EverMade = true;
        return true;
    }
    // Clears only its own registration.
    static void release(T* leaving)
    {
        if (s_Live.get() == leaving) s_Live = nullptr;
    }
    static T* live()
    {
        T* present = s_Live.get();
        return present && !present->isMarked() ? present : nullptr;
    }
    // A new root object with this component; none while objects are being destroyed.
    static T* make(std::string name)
    {
        if (!World::exists() || World::current().isDestroying() || device().isQuitting()) return nullptr;
        T& made = SceneObject::make(std::move(name)).template add<T>();
        if (!live()) claim(&made);
        return live();
    }
    // For managers that are made on first use. After one was destroyed this answers none until `forget` is called, so
    // that screens which are being destroyed do not create it again.
    static T* once(const char* name) { return s_EverMade ? live() : make(name); }
    static bool isGone() { return s_EverMade && !live(); }
    static void forget()
    {
        s_Live = nullptr;
        s_EverMade = false;
    }

private:
    static void registered()
    {
        static const bool once = (add(&Single::forget), true);
        (void)once;
    }
    static inline Ref<T> s_Live;
    static inline bool s_EverMade = false;
};

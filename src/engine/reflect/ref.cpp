/*
 * Keeps a small link shared by an object and its references, so that a reference can tell when its
 * target has gone.
 */
#include "engine/reflect/ref.h"

#include <cstdlib>
#include <cxxabi.h>
#include <stdexcept>
#include <string>

static uint32_t s_LastInstance = 0;

Referable::Referable() : m_Link(new Link{this, ++s_LastInstance, 1, false}) {}

Referable::~Referable()
{
    m_Link->target = nullptr;
    if (--m_Link->holders == 0) delete m_Link;
}

// The object itself counts as one holder: zero means it died before its last Ref, one may mean it
// lives on unreferenced.
void RefBase::lastHolderGone()
{
    if (m_Link->holders == 0)
        delete m_Link;
    else if (m_Link->counted && m_Link->target)
        m_Link->target->unheld();
}

void RefBase::throwNone(const std::type_info& wanted)
{
    char* readable = abi::__cxa_demangle(wanted.name(), nullptr, nullptr, nullptr);
    std::string name = readable ? readable : wanted.name();
    std::free(readable);
    throw std::runtime_error("There is no " + name + " behind this reference");
}

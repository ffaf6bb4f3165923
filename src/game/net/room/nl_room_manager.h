#pragma once
#include "engine/object/component.h"

// The link to the room in which players fight together.
class NLRoomManager : public Component {
public:
    static NLRoomManager* I(); // none while there is no link

    bool Connected = false;
    bool m_IsHost = false;
    bool IsHost() const { return m_IsHost || !Connected; }

    double m_LastPingRecv = 0; // real time of the last message
    int m_FrameIndex = 0;

    // Traffic; the line that shows it begins anew each second.
    int m_PackageCount = 0;
    int m_PackageSentByteSize = 0;
    int m_PackageRevByteSize = 0;
    int m_RecvTCPPackageCount = 0;
    int m_RecvKCPPackageCount = 0;

protected:
    void created() override;

    DESCRIBED(NLRoomManager, Component)
};

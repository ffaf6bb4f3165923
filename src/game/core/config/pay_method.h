#pragma once
#include "engine/reflect/kind.h"

// Through which store a player pays. The first three are what a purchase ended with.
enum class ItemmallPayMethod {
    PURCHASED,
    PURCHASE_CANCELLED,
    PURCHASE_FAILED,
    VESKAL,
    XIAOMI,
    QIHU,
    UC,
    HUAWEI,
    TENCENT,
    VIVO,
    OPPO,
    IQIYI,
    KAOPU,
    MUZHIWAN,
    M4399,
    YOUXIDUO,
    PENGYOUWAN,
    JIANGUO,
    GUOPAN,
    DOVEVI,
    LENOVO,
    MEIZU,
    AMIGO,
    PPTV,
    X72G,
    DIYIYOU,
    APPLE_STORE,
};
ENUM_NAMES(ItemmallPayMethod, PURCHASED, PURCHASE_CANCELLED, PURCHASE_FAILED, VESKAL, XIAOMI, QIHU, UC, HUAWEI, TENCENT,
           VIVO, OPPO, IQIYI, KAOPU, MUZHIWAN, M4399, YOUXIDUO, PENGYOUWAN, JIANGUO, GUOPAN, DOVEVI, LENOVO, MEIZU,
           AMIGO, PPTV, X72G, DIYIYOU, APPLE_STORE)

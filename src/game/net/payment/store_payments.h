#pragma once
#include "game/core/config/pay_method.h"

struct ItemmallPurchaseDetail;

bool HasStore(ItemmallPayMethod method); // else nobody has to be paid
void PayInStore(ItemmallPayMethod method, const ItemmallPurchaseDetail& purchase);

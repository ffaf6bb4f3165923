#include "game/lessons/lesson_words.h"

// Where one meets others: arena, expeditions and the Star Sortie.

std::vector<HubLesson> duelLessons() { return {}; }

#pragma once

// What the events of a skill have switched on and must end later.
class SkillEventScheduler {};

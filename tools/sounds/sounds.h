/*
 * Lists the makers of sounds, each called with a folder.
 */
#pragma once
#include <string>

void makeInterfaceSounds(const std::string& folder);
void makeBattleSounds(const std::string& folder);
void makePlaceSounds(const std::string& folder);
void makeMusic(const std::string& folder);

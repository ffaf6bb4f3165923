#pragma once

// What the player asks of another one, and a word about how it went. Without a server it happens at once.
void sendFriendRequest(int friendCode);
void acceptFriendRequest(int friendCode);
void rejectFriendRequest(int friendCode);
void inviteIntoGuild(int friendCode);

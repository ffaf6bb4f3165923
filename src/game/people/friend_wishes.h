#pragma once

// Requests to another player, and a notice with the result. Without a server they are granted at once.
void sendFriendRequest(int friendCode);
void acceptFriendRequest(int friendCode);
void rejectFriendRequest(int friendCode);
void inviteIntoGuild(int friendCode);
